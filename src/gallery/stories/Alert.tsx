/*
 * Stacks alerts in one column so that their looks can be compared: first those with a type, then
 * two without one. The last has a long title and a long subtitle, to show how both wrap.
 */
import { View } from 'react-native'

import { Alert } from '@/components'
import { useTheme } from '@/theme'

export default { title: 'Alert', component: Alert }

export const Alerts = () => {
  const { applyStyle } = useTheme()
  // One margin style serves every alert below, so the gap between them is changed in this one
  // place.
  const style = applyStyle('mb-4')
  return (
    <View style={applyStyle('flex-1 p-4 bg-accent-900 items-start')}>
      <Alert style={style} subtitle="This is a successful alert" title="Successful Alert" type="success" />
      <Alert style={style} subtitle="This is a warning alert" title="Warning Alert" type="warning" />
      <Alert style={style} subtitle="This is an error alert" title="Error Alert" type="danger" />
      <Alert style={style} subtitle="This is an info alert" title="Info Alert" type="info" />
      <Alert icon="palette" style={style} subtitle="This is a themed alert" title="Themed Alert" type="themed" />
      <Alert style={style} title="Alert with no subtitle and no icon" />
      <Alert
        style={style}
        subtitle="With a really really long subtitle that also flows over multiple lines"
        title="A really really long alert title that flows over multiple lines"
      />
    </View>
  )
}
