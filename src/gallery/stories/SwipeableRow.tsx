/*
 * Shows a row that can be swiped, with no actions, with one on either side and with both. Page
 * gives the row a full-height background, and AthletePage fills it with a name and a button and
 * passes the action props through. Two hooks build those props, because their styles come from the
 * theme, and the stories spread the results into the page. Pressing an action raises an alert that
 * names its side.
 */
import type { ComponentProps } from 'react'
import { Text, View } from 'react-native'

import { Button, H3, H4, Icon, Subtitle, SwipeableRow } from '@/components'
import { dialogs } from '@/platform/dialogs'
import { useTheme } from '@/theme'

export default { title: 'Swipeable Row', component: SwipeableRow, args: {} }

/**
 * Takes the same props as the row itself, so a story can set whatever SwipeableRow accepts without
 * a change here.
 */
const Page = ({ children, ...row }: ComponentProps<typeof SwipeableRow>) => {
  const { applyStyle } = useTheme()
  return (
    <View style={applyStyle('bg-accent-900 h-full')}>
      <SwipeableRow {...row}>{children}</SwipeableRow>
    </View>
  )
}

/**
 * The actions are spread after rowStyle, so a rowStyle among them would replace this one. The
 * children written here win over any passed in.
 */
const AthletePage = (actions: ComponentProps<typeof SwipeableRow>) => {
  const { applyStyle } = useTheme()
  return (
    <Page rowStyle={applyStyle('p-4 flex-row w-full items-center justify-between bg-accent-900')} {...actions}>
      <View>
        <H4>Test Athlete</H4>
        <Subtitle>Oskery Test</Subtitle>
      </View>
      <View>
        <Button textStyle={applyStyle('text-sm leading-5 font-medium')} variant="pill" onPress={() => {}}>
          Sign in
        </Button>
      </View>
    </Page>
  )
}

/**
 * Calls useTheme, so it has to be called during render and on every render, as the stories do when
 * they spread its result.
 */
const useLeftAction = () => {
  const { applyStyle } = useTheme()
  return {
    leftAction: <Text style={applyStyle('p-4 text-grayscale-50')}>View</Text>,
    leftActionStyle: applyStyle('bg-info-500 items-center justify-center'),
    leftActionOnPress: () => dialogs.alert('left action press'),
  }
}

const useRightAction = () => {
  const { applyStyle } = useTheme()
  return {
    rightAction: <Text style={applyStyle('p-4 text-grayscale-50')}>Remove</Text>,
    rightActionStyle: applyStyle('bg-danger-500 items-center justify-center'),
    rightActionOnPress: () => dialogs.alert('right action press'),
  }
}

export const RowNoActions = () => {
  const { applyStyle } = useTheme()
  return (
    <Page>
      <View style={applyStyle('p-4')}>
        <H3>No swipe actions</H3>
      </View>
    </Page>
  )
}

export const RightActions = () => <AthletePage {...useRightAction()} />

/**
 * The action is a view with an icon above its text, so padding and centring move to that view and
 * rightActionStyle keeps just the background.
 */
export const RightActionWithIcon = () => {
  const { applyStyle, getColor } = useTheme()
  return (
    <AthletePage
      rightAction={
        <View style={applyStyle('p-4 items-center justify-center')}>
          <Icon color={getColor('text-grayscale-50')} name="delete-forever" size={24} />
          <Text style={applyStyle('mt-1 text-grayscale-50')}>Remove</Text>
        </View>
      }
      rightActionOnPress={() => dialogs.alert('right action press')}
      rightActionStyle={applyStyle('bg-danger-500')}
    />
  )
}

export const LeftActions = () => <AthletePage {...useLeftAction()} />
/**
 * The two sets of props have no name in common, left ones and right ones, so the order of the
 * spreads doesn't matter.
 */
export const BothActions = () => <AthletePage {...useLeftAction()} {...useRightAction()} />
