/*
 * Shows the button in its default, dark and light types; each story spreads the args first, so its
 * own type wins over one given there.
 */
import { Text } from 'react-native'

import { Button } from '@/components'

type ButtonProps = Parameters<typeof Button>[0]

export default {
  title: 'Button',
  component: Button,
  args: { onPress: () => {}, children: <Text>Hello QPX Gallery!</Text> },
}

export const Primary = (args: ButtonProps) => <Button {...args} />
export const Dark = (args: ButtonProps) => <Button {...args} type="dark" />
export const Light = (args: ButtonProps) => <Button {...args} type="light" />
