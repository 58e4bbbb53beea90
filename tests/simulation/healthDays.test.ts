/*
 * Lives through 40 seeds by default, with fake timers starting from the real date.
 */
import { HealthDays } from './HealthDays'
import { liveThrough } from './liveThrough'

liveThrough({ name: 'health data from day %i on', begin: (seed) => new HealthDays(seed), count: 40 })
