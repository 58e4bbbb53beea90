/*
 * Shows the list item with each kind of right element used here. What rightElementValue holds
 * depends on rightElement: an icon name, an element of its own, or a boolean for the switch and
 * the checkbox. Those two keep their state in small components, since the item is told its value
 * and only reports presses.
 */
import { useState } from 'react'

import { Icon, ListItem } from '@/components'

export default { title: 'List Item', component: ListItem, args: {} }

export const Basic = () => <ListItem title="Basic item" />

export const Complex = () => (
  <ListItem
    description="All properties set"
    iconColor="white"
    iconName="format-list-checkbox"
    rightElement="icon"
    rightElementValue="dots-vertical"
    title="Complex item"
    onPress={() => console.log('Click')}
  />
)

export const LongText = () => (
  <ListItem
    description="Lorem ipsum dolor sit amet, consectetur adipiscing elit, sed do eiusmod....."
    iconName="bookshelf"
    title="Very long title for this item"
  />
)

/**
 * With "none" no value is passed for the right side.
 */
export const RightNone = () => (
  <ListItem description="Here we only have text" rightElement="none" title="No icons here" />
)

export const RightCustom = () => (
  <ListItem
    description="Giving custom element to right element"
    rightElement="custom"
    rightElementValue={<Icon color="white" name="dots-horizontal" size={24} />}
    title="Custom right icon"
  />
)

const SwitchComponent = () => {
  const [isOn, setOn] = useState(true)
  return (
    <ListItem
      description="Here we have a switch"
      iconName="toggle-switch-outline"
      rightElement="switch"
      rightElementValue={isOn}
      title="Switch"
      onPress={() => {
        // Setting state does not change isOn within this call, so !isOn below is still the new
        // value: the first press logs false.
        setOn(!isOn)
        console.log(`Switch value is now: ${!isOn}`)
      }}
    />
  )
}

export const RightSwitch = () => <SwitchComponent />

const CheckboxComponent = () => {
  const [isChecked, setChecked] = useState(false)
  return (
    <ListItem
      description="Here we have a checkbox"
      iconName="checkbox-marked-outline"
      rightElement="checkbox"
      rightElementValue={isChecked}
      title="Checkbox"
      onPress={() => {
        // Works like the switch but starts unchecked, so the first press logs true.
        setChecked(!isChecked)
        console.log(`Checkbox value is now: ${!isChecked}`)
      }}
    />
  )
}

export const RightCheckbox = () => <CheckboxComponent />
