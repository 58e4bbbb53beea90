/*
 * Lists answers that the form has no field for, as lines of text in a warning. They come from two
 * places: the entry still in the offline queue, read against the selected form, and the view model
 * itself. Each answer is turned into one or more lines by `linesOf`, which leaves the wording of
 * values to `textOf`. Without answers nothing is drawn.
 */
import { observer } from 'mobx-react-lite'
import { useMemo } from 'react'
import { ScrollView } from 'react-native'

import { Alert, Body } from '@/components'
import { type AnsweredField, type EventValue, type FormerAnswer, isEmpty, isList } from '@/forms/engine'
import { useTranslation } from '@/i18n'
import { readInto, useOfflineQueue } from '@/offline'
import { useTheme } from '@/theme'

import { fieldValue2TextConverter } from '../../values'
import { useFormRenderer } from './FormRendererProvider'
import { useAthleteNames } from './useAthleteNames'

/** What has no place in the form any more, of an entry that was made, or begun, with an earlier version of it. */
export const FormerAnswers = observer(() => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { viewModel } = useFormRenderer()
  const nameOf = useAthleteNames()
  // Hooks must run on every render, so a form without a queue id still looks one up, with -1.
  const queued = useOfflineQueue().find(viewModel?.queueId ?? -1)
  const waiting = useMemo(
    () => (viewModel && queued?.data ? readInto(viewModel.selectedForm, queued).formerAnswers : []),
    [queued, viewModel],
  )
  const answers = [...waiting, ...(viewModel?.formerAnswers ?? [])]
  if (answers.length === 0) return null
  const linesOf = ({ field, value }: FormerAnswer) => {
    if (!viewModel?.params.isGroupEntry || !isList(value)) return [`${field.name}: ${textOf(field, value)}`]
    // In a group entry the position in the list is the athlete's. Texts "3", "" and "5" give two
    // lines, for athletes 0 and 2, as `flatMap` drops the empty array.
    return value.flatMap((own, athlete) => {
      const text = textOf(field, own)
      return text ? `${field.name}, ${nameOf(athlete)}: ${text}` : []
    })
  }
  return (
    <Alert
      content={
        <ScrollView indicatorStyle="white" nestedScrollEnabled style={applyStyle('max-h-40')}>
          {answers.flatMap(linesOf).map((line) => (
            <Body key={line} selectable>
              {line}
            </Body>
          ))}
        </ScrollView>
      }
      style={applyStyle('mb-4')}
      subtitle={t('screens.form.former-answers.subtitle')}
      title={t('screens.form.former-answers.title')}
      type="warning"
    />
  )
})

/**
 * A single value is treated as a list of one, and empty parts go before the conversion, so no
 * stray commas appear.
 */
const textOf = ({ formItemType, properties }: AnsweredField, value: EventValue) =>
  (isList(value) ? value : [value])
    .filter((part) => !isEmpty(part))
    .map((part) => fieldValue2TextConverter({ formItemType, properties, value: part }))
    .join(', ')
