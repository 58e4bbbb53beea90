/*
 * Puts toasts of three types side by side, with and without a subtitle, a button and the
 * dismissable flag, and adds a modal toast that a button opens. One piece of state links that
 * button with the modal.
 */
import { useState } from 'react'
import { ScrollView, View } from 'react-native'

import { Button, Toastie, ToastieModal } from '@/components'
import { useTheme } from '@/theme'

export default { title: 'Toastie', component: Toastie }

/**
 * Gives a list, as `buttons` takes several. Pressing the button does nothing, so only its looks
 * and touch response can be tried here.
 */
const buttonOf = (label: string) => [{ label, onPress: () => {} }]
const notice = 'Notifications may include alerts, sounds and badges.'

export const Examples = () => {
  const { applyStyle } = useTheme()
  // The button below only ever sets this to true. The modal gets the setter together with the
  // value, so hiding it again is left to the modal.
  const [isVisible, setIsVisible] = useState(false)
  // The modal stands beside the ScrollView and not in it, so it is no part of the content that
  // scrolls.
  return (
    <View style={applyStyle('flex-1')}>
      <ScrollView contentContainerStyle={applyStyle('p-4 gap-4')}>
        <Toastie dismissable title="Success message!" type="success" />
        <Toastie buttons={buttonOf('Undo')} dismissable title="Success message!" type="success" />
        <Toastie buttons={buttonOf('Undo')} title="Success message!" type="success" />
        <Toastie dismissable subtitle="This action was successful." title="Success message!" type="success" />
        <Toastie dismissable title="Error message!" type="error" />
        <Toastie dismissable subtitle="This action was unsuccessful." title="Error message!" type="error" />
        <Toastie dismissable title="Notification Message" type="notification" />
        <Toastie subtitle={notice} title="Notification Message" type="notification" />
        <Toastie
          buttons={buttonOf('Reply')}
          dismissable
          subtitle={notice}
          title="Notification Message"
          type="notification"
        />
        <Button onPress={() => setIsVisible(true)}>Show Toastie Modal</Button>
      </ScrollView>
      <ToastieModal
        buttons={buttonOf('Undo')}
        dismissable
        duration={2000}
        setVisible={setIsVisible}
        title="Success message!"
        type="success"
        visible={isVisible}
      />
    </View>
  )
}
