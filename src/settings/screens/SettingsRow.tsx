import type { ComponentProps } from 'react'

import { ListItem } from '@/components'
import { useTheme } from '@/theme'

export type SettingsRowProps = ComponentProps<typeof ListItem>

/** A row of the settings' lists, which run from edge to edge. */
export const SettingsRow = ({ style, ...row }: SettingsRowProps) => {
  const { applyStyle } = useTheme()
  return <ListItem style={[applyStyle(row.disabled ? 'mx-4 mb-2 opacity-60' : 'mx-4 mb-2'), style]} {...row} />
}

/** For the sections of a list whose items are the props of their rows. */
export const renderSettingsRow = (row: unknown) => <SettingsRow {...Object(row)} />
