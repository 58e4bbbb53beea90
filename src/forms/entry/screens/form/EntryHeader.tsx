/*
 * Stacks what comes before the sections of a form, and leaves out the parts that don't apply to
 * the entry. The view model decides about the notice, the person and the date, while the form
 * renderer adds whether this is a preview.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { View } from 'react-native'

import { Alert, Avatar, Body, H4 } from '@/components'
import type { FormViewModel } from '@/forms/engine'
import { useGroups } from '@/groups'
import { useTranslation } from '@/i18n'
import { device } from '@/platform/device'
import { useUser } from '@/session'
import { useTheme } from '@/theme'

import { EntryDateTime } from './EntryDateTime'
import { FormerAnswers } from './FormerAnswers'
import { useFormRenderer } from './FormRendererProvider'

/** What stands above the sections: a notice, whom the entry is about, and its date. */
export const EntryHeader = observer(({ viewModel }: { viewModel: FormViewModel }) => {
  const { applyStyle } = useTheme()
  const { isPreview } = useFormRenderer()
  // In a preview or with a locked date the times are still shown. EntryDateTime then answers a
  // press with the notice about locked fields and doesn't open its sheet.
  return (
    <>
      <Banner viewModel={viewModel} />
      <FormerAnswers />
      <EnteringFor viewModel={viewModel} />
      {/* A profile has no day of its own. */}
      {!viewModel.isProfileForm && (
        <EntryDateTime disabled={isPreview || viewModel.hasLockedEntryDateTime} style={applyStyle('mb-4')} />
      )}
    </>
  )
})

/**
 * Shows one notice at most. The lock goes first, so a locked entry with embedded events tells only
 * of the lock.
 */
const Banner = ({ viewModel }: { viewModel: FormViewModel }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // As the form was opened: a save that locks the entry shows in the fields.
  const [isLocked] = useState(viewModel.isLocked)
  if (isLocked) {
    return <Alert icon="lock" style={applyStyle('mb-4')} title={t('screens.form.entry-is-locked')} type="warning" />
  }
  if (!viewModel.hasEmbeddedEventFields) return null
  return (
    <Alert
      icon="information"
      rightIconName="link"
      style={applyStyle('mb-4')}
      subtitle={t('screens.form.entry-has-embedded-events.subtitle')}
      title={t('screens.form.entry-has-embedded-events.title')}
      type="info"
    />
  )
}

const EnteringFor = observer(({ viewModel }: { viewModel: FormViewModel }) => {
  const { applyStyle, getSize } = useTheme()
  const { t } = useTranslation()
  const user = useUser()
  const groups = useGroups()
  const person = viewModel.userDetails
  // Both conditions count: an entry without a person shows nothing even to a coach, and other
  // roles aren't told whom they enter for.
  if (!person || user.getRole() !== 'coach') return null
  // Only a missing avatarId is replaced; an id of 0 is passed on as it is.
  return (
    <View style={applyStyle('flex-row items-center mb-4')}>
      <View style={applyStyle('flex-1 mr-3')}>
        <Body>{t('screens.form.entered-by')}</Body>
        <H4>{groups.nameOf(person)}</H4>
      </View>
      <Avatar avatarId={person.avatarId ?? -1} size={getSize(device.isTablet ? 'w-12' : 'w-8')} />
    </View>
  )
})
