import type { ListRenderItem } from '@shopify/flash-list'
import {
  type ComponentRef,
  type ReactNode,
  useContext,
  useEffect,
  useEffectEvent,
  useMemo,
  useRef,
  useState,
} from 'react'
import { Dimensions, Keyboard, type StyleProp, View, type ViewStyle } from 'react-native'

import { useTranslation } from '@/i18n'
import { keyboard } from '@/platform/keyboard'
import { useTheme } from '@/theme'

import { InputNotesContext } from '../InputNotes'
import { Touchable } from '../Touchable'
import { DropdownButton } from './DropdownButton'
import { DropdownWindow } from './DropdownWindow'
import { measureButton } from './measureButton'
import { OptionFilter, OptionList } from './OptionList'
import { distinctOptions, type DropdownOption, filterOptions, getIconByValue, getLabelByValue } from './options'
import { useLayoutDropdown } from './useLayoutDropdown'

interface DropdownProps<Value extends string | number> {
  /** Tells its options from those of other dropdowns. */
  name?: string | undefined
  options: readonly DropdownOption<Value>[] | undefined
  /** With `multiple`, a list of the chosen ones. */
  value?: Value | '' | readonly Value[] | null | undefined
  /** Called with the option that was pressed, with `multiple` as well: the caller adds it or takes it away. */
  onChange?: ((value: Value) => void) | undefined
  multiple?: boolean | undefined
  placeholder?: string | undefined
  hasError?: boolean | undefined
  readOnly?: boolean | undefined
  /** Offers a search in the options. */
  showFilter?: boolean | undefined
  style?: StyleProp<ViewStyle>
  /** Gives the rows of the list, which call `onPressOption` for a choice. */
  renderItem?:
    | ((onPressOption: (option: DropdownOption<Value>) => void) => ListRenderItem<DropdownOption<Value>>)
    | undefined
  /** Takes the place of the button and is pressed as a whole. */
  customSelectButton?: ReactNode
  optionListStyles?: StyleProp<ViewStyle>
  /** Style of what the list holds. */
  containerStyles?: StyleProp<ViewStyle>
  /** What is chosen, for screen readers. */
  'aria-label'?: string | undefined
}

/** Milliseconds. */
const SINKING = 400

const NO_OPTIONS: readonly never[] = []

/** The app's select control, and with a button of the caller's own also a menu. */
export const Dropdown = <Value extends string | number>({
  name = '',
  options = NO_OPTIONS,
  value,
  onChange,
  multiple = false,
  placeholder,
  hasError = false,
  readOnly = false,
  showFilter = false,
  style,
  renderItem,
  customSelectButton,
  optionListStyles,
  containerStyles,
  'aria-label': ownLabel,
}: DropdownProps<Value>) => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const anchor = useRef<ComponentRef<typeof View>>(null)
  const label = useContext(InputNotesContext).label ?? ownLabel
  const [filter, setFilter] = useState('')
  const offered = useMemo(() => filterOptions(distinctOptions(options), filter), [options, filter])
  const { opener, windowId, isVisible, setIsVisible, onDropdownButtonLayout, dropdownWindowStyle, onRequestClose } =
    useLayoutDropdown(offered, optionListStyles)

  const place = () => measureButton(anchor.current, onDropdownButtonLayout)
  const placeAgain = useEffectEvent(place)
  // The button moves when the device is turned, and when the keyboard of another field has gone. A sheet sinks after it.
  useEffect(() => {
    if (!isVisible) return undefined
    let sinking: ReturnType<typeof setTimeout> | undefined
    const turned = Dimensions.addEventListener('change', () => placeAgain())
    const stopFollowing = keyboard.onChange((height) => {
      if (height > 0) return
      placeAgain()
      sinking = setTimeout(() => placeAgain(), SINKING)
    })
    return () => {
      turned.remove()
      stopFollowing()
      clearTimeout(sinking)
    }
  }, [isVisible])

  const chosen = toList(value)
  const open = () => {
    Keyboard.dismiss()
    place()
    setIsVisible(true)
  }
  const pressOption = (option: DropdownOption<Value>) => {
    onChange?.(option.value)
    option.onPress?.()
    onRequestClose()
    setFilter('')
  }

  const textOfChoice = () => {
    // What can't be opened invites nobody.
    const invitation = options.length > 0 ? t('components.dropdown.placeholder') : ''
    if (chosen.length === 0) return readOnly ? '' : (placeholder ?? invitation)
    if (chosen.length > 1) return t('components.dropdown.multiple-selected', { count: chosen.length })
    return getLabelByValue(options, chosen[0])
  }
  const text = textOfChoice()
  const isMenu = customSelectButton !== undefined && value === undefined
  const optionRole = multiple ? 'checkbox' : 'radio'

  return (
    <View collapsable={false} ref={anchor} style={style}>
      {customSelectButton === undefined ? (
        <DropdownButton
          accessibilityValue={{ text }}
          active={isVisible}
          aria-label={label}
          disabled={readOnly || options.length === 0}
          error={hasError && !isVisible}
          onPress={open}
          {...opener}
          prefixIcon={getIconByValue(options, value)}
          text={text}
          textActive={chosen.length > 0 || isVisible}
          textDisabled={readOnly}
        />
      ) : (
        <Touchable aria-expanded={isVisible} aria-label={label} onPress={open}>
          {customSelectButton}
        </Touchable>
      )}
      {isVisible && (
        <DropdownWindow aria-label={label} id={windowId} onRequestClose={onRequestClose} style={dropdownWindowStyle}>
          {showFilter && <OptionFilter filter={filter} setFilter={setFilter} />}
          <View style={[applyStyle('flex-shrink py-1'), containerStyles]}>
            <OptionList
              aria-label={label}
              chosen={chosen}
              filter={filter}
              maxHeight={dropdownWindowStyle.maxHeight}
              name={name}
              onPressOption={pressOption}
              options={offered}
              renderItem={renderItem?.(pressOption)}
              role={isMenu ? 'menuitem' : optionRole}
            />
          </View>
        </DropdownWindow>
      )}
    </View>
  )
}

const isList = <Value,>(value: Value | readonly Value[]): value is readonly Value[] => Array.isArray(value)

const toList = <Value,>(value: Value | '' | readonly Value[] | null | undefined): readonly Value[] => {
  if (value === undefined || value === null || value === '') return []
  return isList<Value>(value) ? value : [value]
}
