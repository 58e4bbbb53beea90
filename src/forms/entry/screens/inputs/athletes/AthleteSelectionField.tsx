/*
 * Offers the athletes of the current group in a Dropdown with a filter, for one choice or several.
 * The stored text is read into a list of chosen athletes, which marks the rows and adds whoever is
 * named but not offered. With one choice, a pressed row goes through the Dropdown's own press;
 * with several, it is toggled in the list, and the whole list is written back as one text.
 */
import { observer } from 'mobx-react-lite'
import { useMemo, useState } from 'react'

import { Avatar, Body, CheckboxMark, Dropdown, type DropdownOption, Icon, PressableRow } from '@/components'
import { useGroups } from '@/groups'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { asText } from '../../../values'
import type { FieldInputProps } from '../contract'
import { athleteOptions, idOfAthlete, readAthletes, withOthers, writeAthletes } from './athleteValue'

/** One athlete of the coach's group, or any number of them. */
export const AthleteSelectionField = observer((input: FieldInputProps & { multiple?: boolean }) => {
  const { field, onChange, readOnly, hasError, label, multiple = false } = input
  const { t } = useTranslation()
  const { currentGroup, athletesInCurrentGroup } = useGroups()
  const value = asText(input.value)
  // A single athlete is the whole text as it stands, with its "|", so it must not go through
  // readAthletes, which would split it in two. An empty text means nobody in both cases.
  const chosen = multiple ? readAthletes(value) : [value].filter(Boolean)
  // Keeps the choice of the first render. Someone from outside the group who is then unticked
  // stays in the list and can be ticked again.
  const [chosenFirst] = useState(chosen)
  const offered = useMemo(
    () => athleteOptions(currentGroup, athletesInCurrentGroup),
    [currentGroup, athletesInCurrentGroup],
  )
  // The two lists may name the same athlete twice; withOthers drops the duplicates.
  const options = withOthers(offered, [...chosenFirst, ...chosen])

  // A new athlete goes to the end. With "34|Ode Ben" chosen, pressing "12|Berg Anna" writes
  // "34&sep;Ode Ben|12&sep;Berg Anna", and pressing Ben after that leaves "12&sep;Berg Anna".
  const toggle = (athlete: string) =>
    onChange(
      writeAthletes(chosen.includes(athlete) ? chosen.filter((other) => other !== athlete) : [...chosen, athlete]),
    )

  return (
    <Dropdown
      showFilter
      aria-label={label}
      hasError={hasError}
      name={field.name}
      options={options}
      placeholder={t(`components.athlete-selection-fields.${multiple ? 'placeholder-plural' : 'placeholder'}`)}
      readOnly={readOnly}
      renderItem={(press) =>
        ({ item }) => (
          <AthleteRow
            isChosen={chosen.includes(item.value)}
            multiple={multiple}
            option={item}
            onPress={() => (multiple ? toggle(item.value) : press(item))}
          />
        )}
      value={value}
      onChange={onChange}
    />
  )
})

interface AthleteRowProps {
  option: DropdownOption<string>
  multiple: boolean
  isChosen: boolean
  onPress: () => void
}

const AthleteRow = observer(({ option: { label, value }, multiple, isChosen, onPress }: AthleteRowProps) => {
  const { applyStyle, getColor } = useTheme()
  // Matched by id alone, so the avatar is found even where the entry holds another spelling of the
  // name. Whoever isn't among these athletes gets an Avatar without id and address.
  const athlete = useGroups().athletesInCurrentGroup?.find(({ id }) => id === idOfAthlete(value))
  return (
    <PressableRow
      aria-checked={isChosen}
      role={multiple ? 'checkbox' : 'radio'}
      style={applyStyle(`min-h-12 gap-3 px-3 py-2 ${isChosen ? 'bg-grayscale-900' : ''}`)}
      onPress={onPress}
    >
      {multiple && <CheckboxMark checked={isChosen} />}
      <Avatar avatarId={athlete?.avatarId} avatarUrl={athlete?.avatarUrl} size={24} />
      <Body style={applyStyle(`flex-1 text-base text-grayscale-100 ${isChosen ? 'font-semibold' : ''}`)}>{label}</Body>
      {!multiple && isChosen && <Icon color={getColor('text-grayscale-100')} name="check" />}
    </PressableRow>
  )
})
