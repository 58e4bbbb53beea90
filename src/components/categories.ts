import type { IconName } from './Icon'

export type CardCategory = 'event' | 'dashboard' | 'report' | 'folder' | 'event-summary'

export const CATEGORY_ICONS: Readonly<Record<CardCategory, IconName>> = {
  event: 'run',
  dashboard: 'chart-timeline-variant-shimmer',
  report: 'file-chart-outline',
  folder: 'folder-outline',
  'event-summary': 'run',
}

/** Colour classes of the circle behind the icon. */
export const CATEGORY_COLORS: Readonly<Record<CardCategory, string>> = {
  event: 'bg-accent-100',
  dashboard: 'bg-accent-50',
  report: 'bg-accent-200',
  folder: 'bg-accent-300',
  'event-summary': 'bg-brand-400',
}

/** By the names that the server gives to the categories of its forms. Others have no icon of their own. */
export const FORM_CATEGORY_ICONS: Readonly<Record<string, IconName | undefined>> = {
  Injury: 'stethoscope',
  Illness: 'hospital-box-outline',
  Strength: 'dumbbell',
  Physiology: 'human',
  Physical: 'run',
  Nutrition: 'food-apple',
  Psychology: 'brain',
  Coaching: 'whistle',
  Fitness: 'dumbbell',
  Speed: 'run-fast',
}
