/*
 * Sample events for the list stories; two of the four have no description, so cards appear with
 * and without a subtitle.
 */
import { lorem } from './lorem'

export interface SampleEvent {
  name: string
  description?: string
}

export const EVENTS_LIST: readonly SampleEvent[] = [
  { name: 'Routine Monitoring for ASL', description: 'Lacinia nihil, fusce, eum.' },
  { name: 'COVID - 2022 Medical sign-in for Athletes and Coaches' },
  { name: 'Wellness' },
  { name: 'Athlete COVID vaccination report Q2 2022', description: lorem(229) },
]
