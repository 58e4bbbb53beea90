import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'

import {
  AnimatedSectionList,
  EmptyList,
  FailedFetch,
  OnlyOnline,
  ScreenContainer,
  SearchBar,
  type Section,
  useFound,
  type useSearchText,
} from '@/components'
import { useTranslation } from '@/i18n'
import { useFresh, useOffline } from '@/offline'

interface ListFrameProps {
  name: 'dashboard-list' | 'report-list'
  sections: readonly Section[]
  /** There is something to search in. */
  hasSome: boolean
  /** Nothing is still on its way. */
  hasAll: boolean
  failure: unknown
  isRefreshing: boolean
  onRefresh: () => void
  /** The same for whoever reads the list already. */
  onRenew: () => void
  search: ReturnType<typeof useSearchText>
  /** Stands below the list. */
  children?: ReactNode
}

/** A screen that lists what the site offers its user, to be searched and fetched anew. Only the server knows it. */
export const ListFrame = observer((props: ListFrameProps) => {
  const { name, sections, hasSome, hasAll, failure, isRefreshing, onRefresh, search, children } = props
  useFresh(props.onRenew)
  const [text, searchFor] = search
  const { isOfflineMode } = useOffline()
  const { t } = useTranslation()
  const title = t(`screens.${name}.title`)
  useFound(text, sections.flatMap(({ data }) => data).length)

  if (isOfflineMode) {
    return (
      <ScreenContainer collapsible screenName={title}>
        <OnlyOnline subtitle={t(`screens.${name}.must-be-online-to-view`)} title={t(`screens.${name}.no-internet`)} />
      </ScreenContainer>
    )
  }
  return (
    <ScreenContainer
      collapsible
      screenName={title}
      subHeader={
        hasSome ? (
          <SearchBar
            handleClear={() => searchFor('')}
            handleSearch={onRefresh}
            placeholder={t(`screens.${name}.search`)}
            value={text}
            onChangeText={searchFor}
          />
        ) : undefined
      }
    >
      <AnimatedSectionList
        // The titles of empty sections stay.
        ListFooterComponent={
          sections.every(({ data }) => data.length === 0) ? (
            <EmptyList search={text} text={hasAll && !failure ? t(`screens.${name}.empty`) : undefined} />
          ) : undefined
        }
        ListHeaderComponent={
          failure ? <FailedFetch failure={failure} hasFormer={hasSome} onTryAgain={onRefresh} /> : undefined
        }
        refreshText={t(`screens.${name}.refreshing`)}
        refreshing={isRefreshing}
        scrollEnabled={!isRefreshing}
        sections={sections}
        testID={name}
        onRefresh={onRefresh}
      />
      {children}
    </ScreenContainer>
  )
})
