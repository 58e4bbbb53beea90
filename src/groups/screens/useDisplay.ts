import { useSettings } from '@/settings'

export type Display = 'list' | 'grid'

/** Whether people and groups are shown in rows or as tiles: one choice for the whole device. */
export function useDisplay() {
  const { settings, setSetting } = useSettings()
  const isGrid = settings.app.displayListsAsGrid
  const display: Display = isGrid ? 'grid' : 'list'
  return { display, toggleDisplay: () => setSetting('displayListsAsGrid', !isGrid) }
}
