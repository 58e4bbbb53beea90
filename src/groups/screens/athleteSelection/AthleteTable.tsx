/*
 * Lists people as table rows, with columns that depend on the form, the kiosk and what the user
 * may see. `columnsOf` describes the columns, `AthleteTable` turns each person into a row of cells
 * once and keeps it, and `useWidths` shares out the window. The selection isn't part of the rows:
 * it reaches the table as a separate list of box states, with the header's box first. A tap on a
 * cell goes to `actions.choose`, a change of a box straight to the selection.
 */
import { observer } from 'mobx-react-lite'
import { useMemo } from 'react'
import { useWindowDimensions } from 'react-native'

import { Body, closesKeyboard, Table, type TableCellRecord, textGrowth, TextLink } from '@/components'
import { type Translate, useTranslation } from '@/i18n'
import { device } from '@/platform/device'
import { useTheme } from '@/theme'

import type { AthleteSelection, ListedPerson } from '../../AthleteSelection'
import { useGroups } from '../../GroupsProvider'
import { withUsername } from '../../names'
import { PersonalProgress } from './PersonalProgress'
import { Picture } from './Picture'
import type { SelectionActions } from './useSelectionActions'

export interface AthleteListProps {
  selection: AthleteSelection
  actions: SelectionActions
  hasProfiles: boolean
  showsUUID: boolean
}

/**
 * `cellOf` may set its own `onPress`, which then replaces the one of the row.
 */
interface Column {
  header: string
  isWide?: boolean
  cellOf: (person: ListedPerson) => TableCellRecord
}

interface Columns extends AthleteListProps {
  groups: ReturnType<typeof useGroups>
  countsEntries: boolean
}

const columnsOf = ({ selection, groups, actions, countsEntries, hasProfiles, showsUUID }: Columns, t: Translate) => {
  // A column that doesn't apply is `false` here and is filtered out at the end, so headers, widths
  // and cells all come from one list and stay in step.
  const all: (Column | false)[] = [
    countsEntries && {
      header: t('screens.athlete-selection.completed'),
      // The cell is an observer of its own, so its count can change although the row around it is
      // kept.
      cellOf: ({ id }) => ({ value: <PersonalProgress id={id} selection={selection} /> }),
    },
    {
      header: t('screens.athlete-selection.firstname'),
      isWide: true,
      cellOf: (person) => ({
        value: person.firstName ?? '',
        leftIcon: hasPictures() ? <RowPicture person={person} /> : undefined,
      }),
    },
    {
      header: t('screens.athlete-selection.lastname'),
      isWide: true,
      cellOf: (person) => ({
        value: withUsername(person.lastName ?? '', groups.usernameApart(person)),
        textLines: 2,
      }),
    },
    showsUUID && { header: t('screens.athlete-selection.uuid'), cellOf: ({ uuid }) => ({ value: uuid ?? '' }) },
    {
      header: t('screens.athlete-selection.username'),
      isWide: true,
      cellOf: ({ username }) => ({ value: username ?? '' }),
    },
    hasProfiles && {
      header: t('screens.athlete-selection.profile'),
      // The undefined `onPress` is deliberate: it overwrites the handler of the row, so that a tap
      // here opens the profile without also choosing the person.
      cellOf: (person) => ({
        value: <ProfileLink name={groups.nameOf(person)} onPress={() => actions.openProfile(person.id)} />,
        onPress: undefined,
      }),
    },
  ]
  return all.filter((column) => column !== false)
}

/** On a phone, large names need their room. */
const hasPictures = () => device.isTablet || device.fontScale <= 1.3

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

/** Names share what is left of the window. Where that is too little, the table scrolls sideways, behind the last name. */
function useWidths(areWide: readonly boolean[], hasBoxes: boolean) {
  const { getSize } = useTheme()
  const window = useWindowDimensions()
  return useMemo(() => {
    // The table itself makes them wider for large texts.
    const growth = textGrowth()
    const [usual, name] = [getSize('w-32'), getSize('w-44')]
    // Divided by the growth because the table multiplies the widths by it again.
    const room = (window.width - (hasBoxes ? getSize('w-16') : 0)) / growth
    // Never zero with the columns above, as both names and the username are there in every case.
    const names = areWide.filter(Boolean).length
    const rest = (room - (areWide.length - names) * usual) / names
    // A name column gets an equal share of the rest, but no less than the smaller of its usual
    // width and half the room. Say the room is 336, with one plain column of 128, three names and
    // a usual name width of 176: the share is about 69, so each name gets 168 and the table
    // scrolls. With a room of 936 the share is about 269, and everything fits.
    const columns = areWide.map((isWide) => (isWide ? Math.max(rest, Math.min(name, room / 2)) : usual))
    // The leading 0 stands for the column of boxes, whose room was taken off above; without it
    // each width would move one column over.
    return hasBoxes ? [0, ...columns] : columns
  }, [areWide, getSize, hasBoxes, window.width])
}

/** In place of the people: why there are none. */
export const NobodyListed = observer(({ selection }: Pick<AthleteListProps, 'selection'>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { currentGroup } = useGroups()
  // How many people a group has stands above the list.
  if (!selection.isFiltered && currentGroup) return null
  return (
    <Body role="status" style={applyStyle('p-4 text-center')}>
      {t(
        selection.isFiltered ? 'screens.athlete-selection.no-results-found' : 'components.switch-group-sheet.no-group',
      )}
    </Body>
  )
})

/** The people to choose from, in rows. A tap counts for the whole row. */
export const AthleteTable = observer(({ selection, actions, hasProfiles, showsUUID }: AthleteListProps) => {
  const { t } = useTranslation()
  const groups = useGroups()
  const countsEntries = selection.rule !== undefined
  const { visible, selected, isKiosk } = selection

  // A change in any dependency makes new columns and an empty store of rows together, so no row
  // can outlive the columns it was made for. `areWide` also keeps its identity this way, which
  // `useWidths` relies on.
  const { headers, areWide, rowOf } = useMemo(() => {
    const columns = columnsOf({ selection, groups, actions, countsEntries, hasProfiles, showsUUID }, t)
    const rows = new Map<ListedPerson, TableCellRecord[]>()
    return {
      headers: columns.map(({ header }) => header),
      areWide: columns.map(({ isWide = false }) => isWide),
      /** Made once: a search only leaves some of them out. */
      rowOf: (person: ListedPerson) => {
        // Looked up by the object, not the id: a person who arrives as a new object gets a new
        // row.
        const known = rows.get(person)
        if (known) return known
        const onPress = () => actions.choose(person.id)
        // The order counts: the cell is copied over the row's handler, so its own `onPress` wins,
        // even one that is undefined.
        const row = columns.map(({ cellOf }) => Object.assign({ onPress }, cellOf(person)))
        rows.set(person, row)
        return row
      },
    }
  }, [actions, countsEntries, groups, hasProfiles, selection, showsUUID, t])
  const rows = useMemo(() => visible.map(rowOf), [rowOf, visible])

  const widths = useWidths(areWide, !isKiosk)

  // Kept out of the stored rows, so a tick changes only this list. Its order must follow
  // `visible`, one place further on for the header's box.
  const boxes = [
    { checked: selection.isEverybodySelected, testID: 'checkbox-index' },
    ...visible.map((person) => ({
      checked: selected.has(person.id),
      name: groups.nameOf(person),
      testID: `checkbox-${person.id}`,
    })),
  ]
  const tick = (row: number) => {
    // Row 0 is the header, where `visible[-1]` finds nobody and the tap counts for everybody; row
    // 1 is `visible[0]`.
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
      emptyMessage={<NobodyListed selection={selection} />}
      headers={headers}
      indexColumn={isKiosk ? undefined : choice}
      rows={rows}
      variant="decorative"
      widthArr={widths}
      onChangeCheckbox={tick}
    />
  )
})
