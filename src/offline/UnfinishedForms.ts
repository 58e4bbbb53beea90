import { StackActions } from '@react-navigation/native'
import { isToday } from 'date-fns'

import { FormType } from '@/api'
import { formatDate, formatTime, i18n } from '@/i18n'
import type { BegunForm } from '@/navigation'
import { dialogs } from '@/platform/dialogs'
import {
  beginningOf,
  type CurrentStorage,
  findUnfinishedForms,
  type UnfinishedAccount,
  type UnfinishedForm,
  type UnfinishedKey,
} from '@/storage'

/** More names than these don't fit into a question. */
const MAX_NAMES = 3

type Left = UnfinishedAccount | UnfinishedForm

interface Question {
  /** Whom to ask about which forms: all of them without it. */
  isMeant?: (form: Left) => boolean
  goOn: (form: Left, key: UnfinishedKey) => void
}

/**
 * What the signed-in user had begun and had to leave. Nothing of it opens by itself: it may be from yesterday, or have ended
 * the app. "Not now" keeps it for the next time somebody asks.
 */
export class UnfinishedForms {
  private readonly current: Pick<CurrentStorage, 'storage'>
  /** On the screen, or being asked about. */
  private readonly taken = new Set<UnfinishedKey>()

  constructor(current: Pick<CurrentStorage, 'storage'>) {
    this.current = current
  }

  /** The form is on the screen until the returned function is called. */
  hold(key: UnfinishedKey) {
    this.taken.add(key)
    return () => void this.taken.delete(key)
  }

  /** Whether something of the form isn't saved yet. */
  has(key: UnfinishedKey) {
    return this.current.storage?.get(key) !== undefined
  }

  /** A form on the screen is from another day. */
  get isOutdated() {
    return [...this.taken].some((key) => !isToday(beginningOf(key)))
  }

  /** One question after the other, the newest form last: it then lies on top. */
  ask({ isMeant, goOn }: Question) {
    const { storage } = this.current
    if (!storage) return
    // What was on the screen before a sign-in is leaving it now.
    if (!isMeant) this.taken.clear()
    const asked = new Set<UnfinishedKey>()
    // On the screen a form stands once. The other records that it is to link are asked about where they are added.
    const opened = new Set<UnfinishedKey>()
    const open = (form: Left, key: UnfinishedKey) => {
      for (const { unfinishedKey } of this.linksOf(form)) opened.add(unfinishedKey)
      goOn(form, key)
    }
    const askNext = () => {
      const left = findUnfinishedForms(storage)
      // Whoever goes on with a record comes to the form that links it.
      const linking = new Set(isMeant ? [] : left.map(({ form }) => form?.linkedBy?.unfinishedKey))
      const next = left.find(
        ({ form, key }) =>
          !this.taken.has(key) &&
          !asked.has(key) &&
          !linking.has(key) &&
          !(form?.linkedBy && opened.has(form.linkedBy.unfinishedKey)) &&
          (!isMeant || (form && isMeant(form))),
      )
      if (!next) return
      const { form, key } = next
      asked.add(key)
      const letGo = this.hold(key)
      const answer = (text: string, step?: () => void, isLast = false) => ({
        text,
        onPress: () => {
          letGo()
          // A link can lead into another account while the question stands there.
          if (storage.id !== this.current.storage?.id) return
          step?.()
          if (!isLast) askNext()
        },
      })
      const { t } = i18n
      dialogs.alert(titleOf(form), messageOf(form, key), [
        { ...answer(t('screens.form.unfinished.later')), style: 'cancel' },
        { ...answer(t('screens.form.unfinished.discard'), () => storage.remove(key)), style: 'destructive' },
        // A form on the screen takes up only one of them.
        ...(form ? [answer(t('screens.form.unfinished.go-on'), () => open(form, key), isMeant !== undefined)] : []),
      ])
    }
    askNext()
  }

  /**
   * Opens what the user with this id goes on with. Their own profile stands in their account's settings, and a record that is
   * to be linked opens from the form that links it.
   */
  openingOf(form: Left, unfinishedKey: UnfinishedKey, ownId: number | undefined) {
    const { params } = form
    if (params.formType === FormType.PROFILE && params.userId === ownId) {
      return StackActions.push('ProfileScreen', { formId: params.formId, unfinishedKey })
    }
    let opening: BegunForm = { ...params, unfinishedKey }
    for (const link of this.linksOf(form)) {
      const navigateToField = { fieldName: link.fieldName, record: opening }
      opening = { ...link.form, unfinishedKey: link.unfinishedKey, navigateToField }
    }
    return StackActions.push('FormView', opening)
  }

  /** From the form that is to link this record on: that one may be a record itself. */
  private *linksOf({ linkedBy }: Left) {
    for (let link = linkedBy; link; link = this.current.storage?.get(link.unfinishedKey)?.linkedBy) yield link
  }
}

const titleOf = (form: Left | undefined) =>
  form
    ? i18n.t('screens.form.unfinished.title', { name: form.params.formName })
    : i18n.t('screens.form.unfinished.unreadable')

function messageOf(form: Left | undefined, key: UnfinishedKey) {
  const athletes = form?.athletes ?? []
  const people =
    athletes.length > MAX_NAMES
      ? i18n.t('components.switch-group-sheet.athlete-count-plural', { athleteCount: athletes.length })
      : athletes.join(', ')
  const begun = beginningOf(key)
  const date = `${formatDate(begun, 'PPPP')}, ${formatTime(begun)}`
  return [people, i18n.t('screens.form.unfinished.message', { date })].filter(Boolean).join('. ')
}
