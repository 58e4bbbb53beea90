import { observer } from 'mobx-react-lite'
import { useMemo } from 'react'
import { useWindowDimensions } from 'react-native'

import { closesKeyboard, Table, type TableCellRecord, TextLink } from '@/components'
import { type Translate, useTranslation } from '@/i18n'
import { device } from '@/platform/device'
import { useTheme } from '@/theme'

import { type AthleteSelection, type ListedPerson, nameOf } from '../../AthleteSelection'
import { PersonalProgress } from './PersonalProgress'
import { Picture } from './Picture'
import type { SelectionActions } from './useSelectionActions'

export interface AthleteListProps {
  selection: AthleteSelection
  actions: SelectionActions
  hasProfiles: boolean
  showsUUID: boolean
}

interface Column {
  header: string
  isWide?: boolean
  cellOf: (person: ListedPerson) => TableCellRecord
}

interface Columns extends Omit<AthleteListProps, 'selection'> {
  selection: AthleteSelection
  countsEntries: boolean
}

const columnsOf = ({ selection, actions, countsEntries, hasProfiles, showsUUID }: Columns, t: Translate) => {
  const all: (Column | false)[] = [
    countsEntries && {
      header: t('screens.athlete-selection.completed'),
      cellOf: ({ id }) => ({ value: <PersonalProgress id={id} selection={selection} /> }),
    },
    {
      header: t('screens.athlete-selection.firstname'),
      isWide: true,
      cellOf: (person) => ({ value: person.firstName ?? '', leftIcon: <RowPicture person={person} /> }),
    },
    {
      header: t('screens.athlete-selection.lastname'),
      isWide: true,
      cellOf: ({ lastName }) => ({ value: lastName ?? '' }),
    },
    showsUUID && { header: t('screens.athlete-selection.uuid'), cellOf: ({ uuid }) => ({ value: uuid ?? '' }) },
    {
      header: t('screens.athlete-selection.username'),
      isWide: true,
      cellOf: ({ username }) => ({ value: username ?? '' }),
    },
    hasProfiles && {
      header: t('screens.athlete-selection.profile'),
      cellOf: (person) => ({
        value: <ProfileLink name={nameOf(person)} onPress={() => actions.openProfile(person.id)} />,
        onPress: undefined,
      }),
    },
  ]
  return all.filter((column) => column !== false)
}

const RowPicture = ({ person }: { person: ListedPerson }) => {
  const { applyStyle, getSize } = useTheme()
  return <Picture person={person} size={getSize(device.isTablet ? 'w-10' : 'w-8')} style={applyStyle('mr-3')} />
}

const ProfileLink = ({ name, onPress }: { name: string; onPress: () => void }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const text = t('screens.athlete-selection.view-profile')
  return (
    <TextLink aria-label={`${text}, ${name}`} style={applyStyle('underline')} onPress={onPress}>
      {text}
    </TextLink>
  )
}

/** Names share what is left of the window. Where that is too little, the table scrolls sideways. */
function useWidths(areWide: readonly boolean[], hasBoxes: boolean) {
  const { getSize } = useTheme()
  const window = useWindowDimensions()
  return useMemo(() => {
    const [box, usual, name] = [hasBoxes ? getSize('w-16') : 0, getSize('w-32'), getSize('w-44')]
    const names = areWide.filter(Boolean).length
    const rest = (window.width - box - (areWide.length - names) * usual) / names
    const columns = areWide.map((isWide) => (isWide ? Math.max(name, rest) : usual))
    return hasBoxes ? [box, ...columns] : columns
  }, [areWide, getSize, hasBoxes, window.width])
}

/** The people to choose from, in rows. A tap counts for the whole row. */
export const AthleteTable = observer(({ selection, actions, hasProfiles, showsUUID }: AthleteListProps) => {
  const { t } = useTranslation()
  const countsEntries = selection.rule !== undefined
  const { visible, selected, isKiosk } = selection

  const { headers, areWide, rowOf } = useMemo(() => {
    const columns = columnsOf({ selection, actions, countsEntries, hasProfiles, showsUUID }, t)
    const rows = new Map<ListedPerson, TableCellRecord[]>()
    return {
      headers: columns.map(({ header }) => header),
      areWide: columns.map(({ isWide = false }) => isWide),
      /** Made once: a search only leaves some of them out. */
      rowOf: (person: ListedPerson) => {
        const known = rows.get(person)
        if (known) return known
        const onPress = () => actions.choose(person.id)
        const row = columns.map(({ cellOf }) => Object.assign({ onPress }, cellOf(person)))
        rows.set(person, row)
        return row
      },
    }
  }, [actions, countsEntries, hasProfiles, selection, showsUUID, t])
  const rows = useMemo(() => visible.map(rowOf), [rowOf, visible])

  const widths = useWidths(areWide, !isKiosk)

  const boxes = [
    { checked: selection.isEverybodySelected, testID: 'checkbox-index' },
    ...visible.map((person) => ({
      checked: selected.has(person.id),
      name: nameOf(person),
      testID: `checkbox-${person.id}`,
    })),
  ]
  const tick = (row: number) => {
    const person = visible[row - 1]
    if (person) selection.toggle(person.id)
    else selection.toggleAll()
  }
  const choice = selection.allowsGroupEntry ? 'checkbox' : 'radio'

  return (
    <Table
      {...closesKeyboard}
      horizontalScroll
      checkboxState={boxes}
      emptyMessage={t('screens.athlete-selection.no-results-found')}
      headers={headers}
      indexColumn={isKiosk ? undefined : choice}
      rows={rows}
      variant="decorative"
      widthArr={widths}
      onChangeCheckbox={tick}
    />
  )
})
