/*
 * Shows five variants of the modal, each opened by its own button. One piece of state, open, holds
 * the name of the dialog on show, so at most one is visible at a time, and undefined means none.
 * The buttons are drawn from the same list of names that the isVisible checks compare against.
 * Four of the modals share their texts and close handler, while the terms modal takes translated
 * texts and closes through its own two buttons.
 */
import { useState } from 'react'
import { View } from 'react-native'

import { Button, H2, Label, LabeledCheckbox, Modal, Subtitle, TextArea } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

export default { title: 'Modal', component: Modal }

/**
 * With as const the names stay literal types, so open can hold nothing but these strings and a
 * comparison with a misspelt name fails to compile. A name added here gets its button by itself,
 * but it also needs a Modal below that checks for it.
 */
const DIALOGS = ['Simple', 'With buttons', 'Complex', 'Full screen', 'Terms List modal'] as const
const title = 'This is a heading'
const description = 'This is body content description of what the message for this dialog is.'

export const Example = () => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const [open, setOpen] = useState<(typeof DIALOGS)[number]>()
  const close = () => setOpen(undefined)
  // Spread into the first four modals. The last one leaves it out and so passes no handleClose,
  // which is why both of its buttons call close.
  const common = { title, description, handleClose: close }

  return (
    <View style={applyStyle('p-8 gap-2')}>
      {DIALOGS.map((name) => (
        <Button key={name} onPress={() => setOpen(name)}>
          {name}
        </Button>
      ))}

      <Modal {...common} isVisible={open === 'Simple'} />

      <Modal {...common} isVisible={open === 'With buttons'}>
        <Button>Accept</Button>
        <Button onPress={close} type="outline">
          Close
        </Button>
      </Modal>

      <Modal {...common} isVisible={open === 'Complex'}>
        <H2>Subheading</H2>
        <Subtitle style={applyStyle('mb-4')}>{description}</Subtitle>
        <Label style={applyStyle('mb-1')}>Label</Label>
        <TextArea />
        <LabeledCheckbox checked containerStyle={applyStyle('mt-4')} label="Is it enabled?" onChange={() => {}} />
        <LabeledCheckbox
          checked={false}
          containerStyle={applyStyle('mt-2 mb-8')}
          label="Are you sure?"
          onChange={() => {}}
        />
        <Button onPress={close}>Submit</Button>
      </Modal>

      <Modal
        {...common}
        innerStyle={applyStyle('flex-1 p-4 pt-8')}
        isVisible={open === 'Full screen'}
        outerStyle={applyStyle('p-1')}
      >
        <View style={applyStyle('flex-1 bg-accent-600 mb-2')} />
        <Button onPress={close} type="outline">
          Close
        </Button>
      </Modal>

      <Modal
        description={t('screens.terms-list.application-terms-required-to-proceed')}
        isVisible={open === 'Terms List modal'}
        title={t('screens.terms-list.attention')}
      >
        <Button onPress={close}>{t('screens.terms-list.return')}</Button>
        <Button
          onPress={close}
          style={{ backgroundColor: 'transparent' }}
          textStyle={applyStyle('text-grayscale-50')}
          type="text"
        >
          {t('screens.terms-list.uncheck-box-logout')}
        </Button>
      </Modal>
    </View>
  )
}
