import type { Section } from '@/components'
import { useKioskMode } from '@/kiosk'
import { DEFAULT_KIOSK_WIDGETS, useSettings, useWidgets, type WidgetId } from '@/settings'

import { CurrentGroup } from './CurrentGroup'
import { useFavoriteForms, useKioskForms } from './formWidgets'
import { useFavoriteDashboards, useReportNames } from './pageWidgets'
import { RowFrame, toSection, type WidgetContent } from './WidgetContent'

const CURRENT_GROUP: WidgetContent = {
  title: 'screens.home.widgets.current-group',
  rows: ['currentGroup'],
  renderRow: () => (
    <RowFrame>
      <CurrentGroup />
    </RowFrame>
  ),
}

/**
 * The widgets that the user has chosen, in their order. A team that shares the device always gets the same ones.
 * `isAwaited` until the server has said how many rows each of them has.
 */
export function useHomeSections(): { sections: Section[]; isAwaited: boolean } {
  const { activeWidgets } = useSettings().settings.account
  const { maySee } = useWidgets()
  const { isKiosk } = useKioskMode()
  const ids: readonly string[] = isKiosk ? DEFAULT_KIOSK_WIDGETS : (activeWidgets ?? []).filter(maySee)

  const kioskForms = useKioskForms()
  const contents: Readonly<Record<string, WidgetContent | null>> = {
    currentGroup: CURRENT_GROUP,
    favoriteEvents: useFavoriteForms(),
    kioskEvents: isKiosk ? kioskForms : null,
    favoriteDashboards: useFavoriteDashboards(ids.includes('favoriteDashboards')),
    reports: useReportNames(ids.includes('reports')),
  } satisfies Record<WidgetId, WidgetContent | null>
  const shown = ids.flatMap((id) => contents[id] ?? [])
  return { sections: shown.map(toSection), isAwaited: shown.some((content) => content.isAwaited) }
}
