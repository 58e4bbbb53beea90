/*
 * Shows groups of two to five text buttons, a group of icons, and one group that reacts to
 * presses. In the fixed groups the enabled button is settled by position; in the last story it
 * follows state.
 */
import { useState } from 'react'
import { View } from 'react-native'

import { ButtonGroup, CATEGORY_ICONS, Icon } from '@/components'
import { styled, useTheme } from '@/theme'

export default { title: 'Button Group', component: ButtonGroup }

const Page = styled(View, 'flex-1 p-4 gap-4 bg-accent-900')

const LABELS = [
  ['Left', 'Right'],
  ['Left', 'Middle', 'Right'],
  ['Left', 'Middle', 'Middle', 'Right'],
  ['Left', 'Middle', 'Middle', 'Middle button', 'Right'],
]

/**
 * The number of labels differs from row to row, so it can serve as key; two rows of equal length
 * would clash. The last label is the enabled one, and among the icons it is the fourth.
 */
export const ButtonGroups = () => {
  const { getColor } = useTheme()
  const icons = Object.values(CATEGORY_ICONS)
  return (
    <Page>
      {LABELS.map((labels) => (
        <ButtonGroup
          key={labels.length}
          buttons={labels.map((text, index) => ({ text, enabled: index === labels.length - 1 }))}
        />
      ))}
      <ButtonGroup
        buttons={icons.map((name, index) => ({
          text: <Icon color={getColor('bg-grayscale-100')} name={name} size={20} />,
          enabled: index === 3,
        }))}
      />
    </Page>
  )
}

export const Interactive = () => {
  const [selected, setSelected] = useState<number>()
  return (
    <Page>
      <ButtonGroup
        buttons={['Left', 'Middle', 'Middle', 'Right'].map((text, index) => ({
          text,
          enabled: index === selected,
          // The position is stored and not the text, since "Middle" occurs twice. Until the first
          // press it is undefined and no button is enabled.
          onPress: () => setSelected(index),
        }))}
      />
    </Page>
  )
}
