/*
 * Draws one cell of the calendar's grid: a touchable area that shares the row equally, and within
 * it a smaller rounded mark with the text. The press and the keyboard properties go to the outer
 * area, which also carries the full spoken date, as a bare number says too little.
 */
import { View } from 'react-native'

import { styled } from '@/theme'

import { Body } from '../texts'
import { Touchable, type TouchableProps } from '../Touchable'

interface DateCellProps extends TouchableProps {
  text: string
  spokenText: string
  isSelected?: boolean | undefined
  /** Today. */
  isNow: boolean
  /** It belongs to the month before or after. */
  isAside: boolean
}

const Cell = styled(Touchable, 'flex-1 h-11 items-center justify-center')
/**
 * As wide as it is high for a short number, which makes a circle. A longer text, such as a month's
 * name, stretches it to a pill.
 */
const Mark = styled(View, 'h-10 min-w-[40px] px-2 items-center justify-center rounded-full', {
  isSelected: 'bg-brand-500',
})
/**
 * Several can hold at once. Today has the brand colour, which would vanish on the mark's fill once
 * picked, so a selected cell has a dark text.
 */
const Text = styled(Body, 'text-base leading-5 text-grayscale-100', {
  isAside: 'text-grayscale-400',
  isNow: 'font-semibold text-brand-500',
  isSelected: 'font-semibold text-grayscale-900',
  disabled: 'text-grayscale-700',
})

export const DateCell = ({
  text,
  spokenText,
  isSelected = false,
  isNow,
  isAside,
  disabled,
  ...touchable
}: DateCellProps) => (
  <Cell aria-label={spokenText} aria-selected={isSelected} disabled={disabled} {...touchable}>
    <Mark isSelected={isSelected}>
      <Text disabled={disabled} isAside={isAside} isNow={isNow} isSelected={isSelected}>
        {text}
      </Text>
    </Mark>
  </Cell>
)
