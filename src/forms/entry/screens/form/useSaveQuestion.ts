/*
 * Turns a question that a save has raised into an alert, and hands the answer back to that save.
 * The returned function chooses title, message and answers by the question's name, and `ask` puts
 * a way back to the form before them. Each other answer calls `saving` again, with the question or
 * its option, so nothing has to be remembered here between the alert and the press.
 */
import { useTranslation } from '@/i18n'
import { listRefusals } from '@/offline'
import { dialogs } from '@/platform/dialogs'

import type { ReadyForm } from '../../open/ReadyForm'
import type { Saving } from '../../open/saving/Saving'
import type { SaveQuestion } from '../../open/saving/saveSteps'
import { failureText, refusalText } from './failures'
import { useAthleteNames } from './useAthleteNames'

/** By its text, what an answer accepts. The save goes on with that. */
type Answers = Readonly<Record<string, () => void>>

/** Asks what only the user can decide about a save. */
export function useSaveQuestion({ ready: { viewModel, files }, saving }: { ready: ReadyForm; saving: Saving }) {
  const { t } = useTranslation()
  const nameOf = useAthleteNames()

  // The texts are keys, so two answers in one alert need different texts, or the later would
  // replace the earlier. The cancel button has no handler: going back leaves the save where it
  // stopped.
  const ask = (title: string, message: string, answers: Answers) =>
    dialogs.alert(title, message, [
      { text: t('screens.form.back-to-form'), style: 'cancel' },
      ...Object.entries(answers).map(([text, onPress]) => ({ text, onPress })),
    ])

  // `nameOf` takes a place in the entry, not an id: with userIds [7, 9], id 9 is looked up as
  // place 1.
  const namesOf = (people: readonly number[]) => {
    const athletes = viewModel.params.userIds ?? []
    return people.map((id) => nameOf(athletes.indexOf(id))).join(', ')
  }
  /** In a group entry it may be about some of the athletes only. */
  const about = (people: readonly number[], message: string) =>
    viewModel.params.isGroupEntry ? `${namesOf(people)}\n\n${message}` : message

  return (question: SaveQuestion) => {
    // `accept` has to run first, so that the save goes on with what it has changed, such as failed
    // files being dropped.
    const goOnAfter = (accept?: () => void) => () => {
      accept?.()
      void saving.goOn(question.option)
    }
    const tryAgain = { [t('errors.try-again')]: goOnAfter() }
    switch (question.name) {
      case 'outdated':
        return ask(t('screens.form.outdated.title'), t('screens.form.outdated.message'), {
          [t('screens.form.outdated.save')]: () => void saving.accept(question),
          ...tryAgain,
        })
      // A single failed file that can't be retried takes "try again" away, as spreading `false`
      // adds no answer.
      case 'filesMissing':
        return ask(t('screens.form.files-missing.title'), t('screens.form.files-missing.message'), {
          [t('screens.form.files-missing.save')]: goOnAfter(() => files.dropFailed()),
          ...(files.failed.every(({ canRetry }) => canRetry) && tryAgain),
        })
      case 'linksMissing': {
        const reason = failureText(question.error)
        return ask(t('screens.form.links-missing.title'), t('screens.form.links-missing.message', { reason }), tryAgain)
      }
      case 'partlySaved': {
        const people = [...question.refusals.keys()]
        // One refusal among three athletes is a part, and the message names that athlete first.
        // Three of three is a failed save, and the empty `names` is filtered out below.
        const isPart = people.length < (viewModel.params.userIds ?? []).length
        const names = isPart ? t('screens.form.partly-saved.message', { names: namesOf(people) }) : ''
        const refusals = [...question.refusals].map(([id, refusal]) => ({
          name: namesOf([id]),
          reason: refusal ? refusalText(refusal) : '',
        }))
        const message = [names, listRefusals(refusals)].filter(Boolean).join('\n\n')
        // Another try saves the entries that are missing, and makes none for the others.
        return ask(t(`screens.form.${isPart ? 'partly-saved' : 'save-failed'}.title`), message, tryAgain)
      }
      case 'gone': {
        const message = about(question.userIds, t('screens.form.entry-gone.message'))
        return ask(t('screens.form.entry-gone.title'), message, {
          [t('screens.form.entry-gone.save')]: () => void saving.saveAsNew(question),
        })
      }
      case 'maybeSaved': {
        // Object keys are strings, and `indexOf` in `namesOf` finds only numbers.
        const people = Object.keys(question.similarIds).map(Number)
        const message = about(people, t('screens.form.maybe-saved.message'))
        return ask(t('screens.form.maybe-saved.title'), message, {
          [t('screens.form.maybe-saved.same')]: () => void saving.settleSimilar(question, true),
          [t('screens.form.maybe-saved.another')]: () => void saving.settleSimilar(question, false),
        })
      }
      default:
        // Every question has its case above, or a press on "Save" would go unanswered.
        return question satisfies never
    }
  }
}
