import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { Keyboard, View } from 'react-native'

import {
  Body,
  BottomSheet,
  type BottomSheetModal,
  BusySpinner,
  Button,
  Divider,
  H4,
  Icon,
  ListItem,
  Modal,
} from '@/components'
import { useTranslation } from '@/i18n'
import { useOffline, useOfflineForms } from '@/offline'
import { useTheme } from '@/theme'

import { useCalculations } from '../../calculations'
import type { ItemLocation, ShownSections } from '../../items'
import type { ReadyForm } from '../../open/ReadyForm'
import { firstErrorLocation } from '../../open/firstErrorLocation'
import { saveEntry } from '../../open/saveEntry'
import { type SaveOption, type SaveOptionKey, saveOptionsFor } from '../../open/saveOptions'
import { useIsKiosk } from '../useIsKiosk'
import { useFailureNotice } from './failures'
import { useFormRenderer } from './FormRendererProvider'
import { useAfterSave } from './useAfterSave'

interface SubmitButtonProps {
  ready: ReadyForm
  sections: ShownSections
  scrollTo: (location: ItemLocation) => void
}

/** How long "Saved!" stays. */
const SAVED_PAUSE = { profile: 1500, entry: 2000 }

export const SubmitButton = observer(({ ready, sections, scrollTo }: SubmitButtonProps) => {
  const { viewModel, form } = ready
  const openForm = useFormRenderer()
  const { isOfflineEntry } = openForm.request
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { isOfflineMode } = useOffline()
  const { saveEntryToQueue } = useOfflineForms()
  const { isCalculating } = useCalculations()
  const isKiosk = useIsKiosk()
  const { clickedThroughFrom, leave } = useAfterSave(ready)
  const tellFailure = useFailureNotice()
  const sheet = useRef<BottomSheetModal>(null)
  const [isSaved, setSaved] = useState(false)
  const savedTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(savedTimer.current), [])

  const options = saveOptionsFor({ viewModel, values: form.values, isOfflineMode, clickedThroughFrom })
  // Without one, only what the device keeps itself can be saved.
  const lacksConnection = isOfflineMode && (openForm.isProfileForm || !isOfflineEntry)
  const isDisabled =
    isCalculating ||
    form.isSubmitting ||
    openForm.isPreview ||
    lacksConnection ||
    (!form.dirty && !viewModel.isNewEvent) ||
    options.every(({ disabled }) => disabled)

  const run = async (key: SaveOptionKey) => {
    // An option can be pressed twice before the overlay is there.
    if (form.isSubmitting || isSaved) return
    try {
      const isEmbeddedEvent = clickedThroughFrom === 'embeddedEvent'
      const result = await saveEntry(ready, key, { isOfflineEntry, isEmbeddedEvent, saveEntryToQueue })
      if ('errors' in result) {
        const location = firstErrorLocation(result.errors, viewModel.fieldNamesSortedByOrder, sections.sectionData)
        if (location) scrollTo(location)
        return
      }
      setSaved(true)
      savedTimer.current = setTimeout(
        () => {
          setSaved(false)
          if (!openForm.isProfileForm) leave(key, result.savedValues)
        },
        openForm.isProfileForm ? SAVED_PAUSE.profile : SAVED_PAUSE.entry,
      )
    } catch (error) {
      tellFailure(error)
    } finally {
      sheet.current?.close()
    }
  }

  const handleSubmitPress = () => {
    if (isDisabled) return
    Keyboard.dismiss()
    const [only, ...others] = options
    if (others.length > 0) sheet.current?.present()
    else if (only) void run(only.key)
  }
  // The menu of a group entry saves, too.
  const submit = useEffectEvent(handleSubmitPress)
  useEffect(() => openForm.setTriggerSubmit(() => submit()), [openForm])

  const plainLabel = t(viewModel.isNewEvent ? 'components.save-options.submit' : 'components.save-options.update')
  const [firstOption] = options
  const ownLabel = isKiosk || options.length > 1 ? undefined : firstOption?.title
  const label = openForm.isProfileForm ? t('screens.profile.save-changes') : ownLabel || plainLabel

  return (
    <>
      {lacksConnection && !openForm.isPreview && (
        <Body style={applyStyle('text-center mb-2')}>{t('errors.network')}</Body>
      )}
      <Button disabled={isDisabled} testID="submit-button" onPress={handleSubmitPress}>
        {label}
      </Button>
      <BottomSheet bottomSheetRef={sheet} showSeparator={false} title={label}>
        <SaveOptions options={options} onChoose={(key) => void run(key)} />
      </BottomSheet>
      <SaveOverlay isSaved={isSaved} isSaving={form.isSubmitting} />
    </>
  )
})

interface SaveOptionsProps {
  options: readonly SaveOption[]
  onChoose: (key: SaveOptionKey) => void
}

const SaveOptions = ({ options, onChoose }: SaveOptionsProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  return (
    <>
      <Body style={applyStyle('px-4 pb-2')}>{t('components.save-options.please-select')}</Body>
      {options.map(({ key, title, subtitle, icon, disabled }, index) => (
        <View key={key} style={applyStyle(disabled ? 'opacity-40' : '')}>
          {index > 0 && <Divider />}
          <ListItem
            description={subtitle}
            disabled={disabled}
            iconName={icon}
            rightElement="none"
            title={title}
            onPress={() => onChoose(key)}
          />
        </View>
      ))}
    </>
  )
}

/** Covers the form, so that nothing is pressed twice or changed on its way. */
const SaveOverlay = ({ isSaving, isSaved }: { isSaving: boolean; isSaved: boolean }) => {
  const { applyStyle, getColor } = useTheme()
  const { t } = useTranslation()
  return (
    <Modal
      animationEnabled={false}
      innerStyle={applyStyle('w-auto items-center px-10')}
      isVisible={isSaving || isSaved}
    >
      {isSaving ? (
        <BusySpinner size={75} speed={750} />
      ) : (
        <Icon color={getColor('text-success-500')} name="check-circle" size={75} />
      )}
      <H4>{t(isSaving ? 'screens.form.saving' : 'screens.form.saved')}</H4>
    </Modal>
  )
}
