/*
 * Draws joined segments that act as radio buttons. The choice comes in through the enabled flag of
 * each button, and a press goes straight to that button's own handler, so nothing is kept here.
 * The keyboard properties of radioKeys are spread over the row and its segments, and need the
 * index of the chosen one. With enlarged texts, segments get a least width, and the row wraps.
 */
import { memo, type ReactNode } from 'react'
import { type StyleProp, type TextStyle, View, type ViewProps, type ViewStyle } from 'react-native'

import { device } from '@/platform/device'
import { styled, useTheme } from '@/theme'

import { longestWord } from './fittingSize'
import { Icon, type IconName } from './Icon'
import { radioKeys } from './radioKeys'
import { Label } from './texts'
import { Touchable, type TouchableProps } from './Touchable'

export interface GroupedButton extends Omit<TouchableProps, 'children'> {
  /** What isn't a text is drawn as it is. */
  text?: ReactNode
  icon?: IconName | undefined
  iconColor?: string | undefined
  /** The current choice. */
  enabled?: boolean | undefined
  textStyle?: StyleProp<TextStyle>
  /**
   * Goes before the number of lines given for the whole group.
   */
  numberOfLines?: number | undefined
}

interface ButtonGroupProps extends Omit<ViewProps, 'children'> {
  /**
   * The component is memoized, so the array is compared by identity: a button changed in place
   * within the same array isn't noticed.
   */
  buttons: readonly GroupedButton[]
  buttonsStyle?: StyleProp<ViewStyle>
  textStyle?: StyleProp<TextStyle>
  disabled?: boolean | undefined
  numberOfLines?: number | undefined
}

const Row = styled(View, 'flex-row flex-wrap border border-grayscale-600 rounded-md overflow-hidden', {
  disabled: 'opacity-50',
})
/**
 * A following segment lies one point over its neighbour, so that two borders don't add up. The
 * chosen one is raised, or the next segment would cover its edge.
 */
const Segment = styled(Touchable, 'flex-1 flex-row items-center justify-center gap-1 px-2 py-2 min-h-11', {
  isFollowing: 'border-l border-grayscale-600 -ml-[1px]',
  enabled: 'bg-grayscale-200 border-grayscale-200 z-10',
})

/**
 * The points of px-2 on a segment. The two have to change together, or the least width no longer
 * fits the word.
 */
const PADDING = 8

/** With large texts a button that would break a word goes to the next line. */
const roomForWords = (text: ReactNode, fontSize: number) => {
  // Without a least width the segments share the row equally. Content that isn't a string can't be
  // measured, so it gets none at any size.
  if (typeof text !== 'string' || device.fontScale <= 1) return undefined
  // A longest word of 80 points needs 8 + 80 + 8 = 96. When the segments don't fit side by side
  // with these widths, the last ones wrap.
  return { minWidth: 2 * PADDING + longestWord(text, fontSize * device.fontScale) }
}

/** A row of buttons of which one is the current choice. The caller keeps that choice. */
export const ButtonGroup = memo(function ButtonGroup({
  buttons,
  buttonsStyle,
  textStyle,
  disabled = false,
  numberOfLines = 2,
  ...row
}: ButtonGroupProps) {
  const { applyStyle, getColor, getSize } = useTheme()
  const fontSize = getSize(device.isTablet ? 'text-base' : 'text-sm')
  // With no current choice findIndex gives -1, which becomes 0, so the first button stands in for
  // the chosen one in the keyboard handling. It still isn't drawn or announced as checked.
  const keys = radioKeys(
    Math.max(
      0,
      buttons.findIndex(({ enabled }) => enabled),
    ),
  )
  return (
    <Row disabled={disabled} pointerEvents={disabled ? 'none' : 'auto'} role="radiogroup" {...keys.group} {...row}>
      {buttons.map(({ text, icon, iconColor, enabled = false, style, ...button }, index) => {
        // An icon gets this colour in both states, unless it has its own. A label gets it only
        // when chosen, and the text styles that follow can still replace it.
        const color = enabled ? 'text-grayscale-900' : 'text-grayscale-500'
        // The button's own properties come after those for the keyboard and so win over them. Its
        // disabled flag is joined with the row's: a button can be disabled alone, but can't stay
        // enabled in a disabled row.
        return (
          <Segment
            // oxlint-disable-next-line react/no-array-index-key -- a button is its place in the row
            key={index}
            activeOpacity={0.6}
            aria-checked={enabled}
            enabled={enabled}
            isFollowing={index > 0}
            role="radio"
            {...keys.radio(index)}
            {...button}
            disabled={disabled || button.disabled}
            // The row cuts off what is drawn around a button.
            style={[{ outlineOffset: -2 }, roomForWords(text, fontSize), buttonsStyle, style]}
          >
            {icon && <Icon color={iconColor ?? getColor(color)} name={icon} size={16} />}
            {typeof text === 'string' ? (
              <Label
                numberOfLines={button.numberOfLines ?? numberOfLines}
                style={[
                  applyStyle('flex-shrink text-center'),
                  enabled && applyStyle(color),
                  textStyle,
                  button.textStyle,
                ]}
              >
                {text}
              </Label>
            ) : (
              text
            )}
          </Segment>
        )
      })}
    </Row>
  )
})
