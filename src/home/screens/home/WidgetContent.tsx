import type { ReactNode } from 'react'
import { useWindowDimensions, View } from 'react-native'

import { Alert, BusySpinner, FailedFetch, fittingSize, H2, ListItem, type Section } from '@/components'
import { type TranslationKey, useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

/** What one of the home screen's widgets shows now. */
export interface WidgetContent<Row = unknown> {
  title: TranslationKey
  /** The server hasn't said yet what there is. */
  isAwaited?: boolean
  /** What doesn't work without a connection, while there is none. */
  notice?: TranslationKey | undefined
  /** Stands above the rows, when they aren't all that there may be. */
  failure?: ReactNode
  rows: readonly Row[]
  /** What it draws hears of later changes only as an observer. */
  renderRow(this: void, row: Row): ReactNode
  /** Stands where rows would. */
  withoutRows?: ReactNode
}

export const toSection = ({ title, notice, failure, rows, renderRow, withoutRows }: WidgetContent): Section => ({
  title: <WidgetTitle failure={rows.length > 0 && failure} notice={notice} title={title} />,
  ...(rows.length > 0
    ? { data: rows, renderSection: renderRow }
    : { data: [title], renderSection: () => <RowFrame>{withoutRows}</RowFrame> }),
})

/** Keeps rows of every kind apart in the same way. */
export const RowFrame = ({ children }: { children: ReactNode }) => {
  const { applyStyle } = useTheme()
  return <View style={applyStyle('px-4 pb-2')}>{children}</View>
}

const WidgetTitle = ({ title, notice, failure }: Pick<WidgetContent, 'title' | 'notice' | 'failure'>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { width } = useWindowDimensions()
  const text = t(title)
  const usual = Number(applyStyle('text-xl md:text-2xl').fontSize)
  const room = width - 2 * Number(applyStyle('px-4').paddingLeft)
  // A large word would be broken.
  const fontSize = fittingSize(text, { least: usual, most: usual, width: room, wraps: true })
  return (
    <View style={applyStyle('gap-3 pt-3')}>
      <H2 style={{ fontSize }}>{text}</H2>
      {notice && <Alert title={t(notice)} type="warning" />}
      {failure}
    </View>
  )
}

export const Loading = () => {
  const { applyStyle } = useTheme()
  return (
    <View style={applyStyle('items-center my-4')}>
      <BusySpinner size={36} />
    </View>
  )
}

/** What the server was asked for. */
interface ServerList {
  isRefreshing: boolean
  isKnown: boolean
  failure: unknown
}

export const isAwaited = ({ failure, isKnown }: ServerList) => !isKnown && !failure

interface NoRowsProps {
  list: ServerList
  /** Says that the list is empty. */
  text: TranslationKey | undefined
  /** Leads to where rows are added. */
  onAdd?: () => void
  onTryAgain: () => void
}

/** Says why there are no rows: only a list that the server has given can be called empty. */
export const NoRows = ({ list, text, onAdd, onTryAgain }: NoRowsProps) => {
  const { t } = useTranslation()
  if (list.isRefreshing) return <Loading />
  if (list.failure) return <FailedFetch failure={list.failure} isRow onTryAgain={onTryAgain} />
  if (!list.isKnown || !text) return null
  return <ListItem iconName="plus" rightElement="none" title={t(text)} onPress={onAdd} />
}
