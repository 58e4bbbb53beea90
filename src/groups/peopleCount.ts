/*
 * Picks the singular text for exactly 1, otherwise the plural, also for 0.
 */
import type { Translate } from '@/i18n'

export const peopleCount = (t: Translate, athleteCount: number) =>
  t(`components.switch-group-sheet.athlete-count-${athleteCount === 1 ? 'single' : 'plural'}`, { athleteCount })
