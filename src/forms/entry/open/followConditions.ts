import { reaction, runInAction } from 'mobx'

import {
  conditionalFields,
  escapedName,
  type Field,
  type FormValues,
  type FormViewModel,
  isFilledByItself,
} from '@/forms/engine'

import { cellPath, type FormState, type HeldValue } from '../values'

interface OpenAnswers {
  viewModel: FormViewModel
  form: FormState
}

type Question = ReturnType<typeof conditionalFields>[number]

/** The answers of one person: all of a form, or in a group entry those of one athlete. */
interface Sheet {
  pathOf: (field: Field) => string
  asked: () => ReadonlySet<Question>
  /** A group's grid shows every question. What somebody has answered there all the same stays. */
  keepsTouched: boolean
}

/** Questions can rule themselves or each other out, and would never rest. */
const MOST_TURNS = 3

/** What people enter. Linked entries are no answers. */
const isAnswer = ({ formItemType, isEmbedded }: Field) => !isFilledByItself(formItemType) && !isEmbedded

const questionsOf = ({ viewModel }: OpenAnswers) =>
  conditionalFields(viewModel.selectedForm.sections).filter(({ field }) => isAnswer(field))

function sheetsOf({ viewModel, form }: OpenAnswers, questions: readonly Question[]): Sheet[] {
  const { isGroupEntry, userIds } = viewModel.params
  const askedFor = (values: Readonly<Record<string, unknown>>) =>
    new Set(questions.filter(({ isAsked }) => isAsked(values)))
  if (!isGroupEntry) {
    return [{ pathOf: ({ safeName }) => safeName, asked: () => askedFor(form.values), keepsTouched: false }]
  }
  const deciding = new Set(questions.flatMap(({ decidedBy }) => decidedBy.map(escapedName)))
  return (userIds ?? []).map((_, athlete) => ({
    pathOf: ({ safeName }) => cellPath(safeName, athlete),
    asked: () => askedFor(Object.fromEntries([...deciding].map((key) => [key, form.valueAt(cellPath(key, athlete))]))),
    keepsTouched: true,
  }))
}

/**
 * Answers go with their questions, and come back with them. They decide on further questions, so that goes on until
 * nothing changes any more. Gives what is asked then.
 */
function settle(
  { form, viewModel }: OpenAnswers,
  sheet: Sheet,
  questions: readonly Question[],
  before: ReadonlySet<Question>,
) {
  const turns = new Map<Question, number>()
  let asked = before
  for (;;) {
    const now = sheet.asked()
    const turning = questions.filter(
      (question) => asked.has(question) !== now.has(question) && (turns.get(question) ?? 0) < MOST_TURNS,
    )
    asked = now
    if (turning.length === 0) return asked
    for (const question of turning) {
      turns.set(question, (turns.get(question) ?? 0) + 1)
      const path = sheet.pathOf(question.field)
      if (sheet.keepsTouched && form.isTouched(path)) continue
      if (now.has(question)) form.takeBack(path)
      else if (canGo(viewModel, question.field)) form.setAside(path)
    }
  }
}

/** Nobody takes out what others alone may enter, once they can have done so. */
const canGo = ({ isStored }: FormViewModel, { isOpenToUser }: Field) => !isStored || isOpenToUser

/**
 * A question counts as unanswered once a change has ended the condition under which it is asked; its answer comes back
 * with the condition. What was hidden when a stored entry opened stays as it is. Ends when the returned function is
 * called.
 */
export function followConditions(open: OpenAnswers) {
  const questions = questionsOf(open)
  const stops = sheetsOf(open, questions).map((sheet) => {
    let asked = sheet.asked()
    const follow = () => {
      // What is still being typed belongs to the question that goes.
      open.form.flush()
      asked = settle(open, sheet, questions, asked)
    }
    return reaction(
      () => sheet.asked(),
      () => runInAction(follow),
    )
  })
  return () => stops.forEach((stop) => stop())
}

/**
 * What a new entry starts with, as defaults and last known values, waits until it is asked for: nobody has answered that.
 * `isGiven` tells which of it is new. The returned function is for when calculations have changed what is asked.
 */
export function setUnaskedAside(open: OpenAnswers, isGiven = (_path: string, _key: string) => true) {
  if (open.viewModel.isStored) return () => {}
  const questions = questionsOf(open)
  const sheets = sheetsOf(open, questions).map((sheet) => {
    const given = questions.filter(({ field }) => isGiven(sheet.pathOf(field), field.safeName))
    let asked: ReadonlySet<Question> = new Set(given)
    return () => {
      asked = settle(open, sheet, given, asked)
    }
  })
  const settleAll = () => sheets.forEach((settleOne) => settleOne())
  settleAll()
  return settleAll
}

/** The plain fields that the form doesn't ask for now, by their keys. A table shows all of its columns, as a group's grid does. */
export function unaskedKeys(open: OpenAnswers): ReadonlySet<string> {
  if (open.viewModel.params.isGroupEntry) return new Set()
  const plain = questionsOf(open).filter(({ field }) => !field.isTable)
  return new Set(plain.filter(({ isAsked }) => !isAsked(open.form.values)).map(({ field }) => field.safeName))
}

/** Goes on with what somebody has left in the form. A question that it asks has the answer that stands there, or none. */
export function takeUpAnswers(open: OpenAnswers, values: Readonly<Partial<FormValues>>) {
  const { form } = open
  runInAction(() => {
    form.setValues(values)
    for (const { asked, pathOf } of sheetsOf(open, questionsOf(open))) {
      for (const { field } of asked()) form.dropAside(pathOf(field))
    }
  })
}

/** Has a new entry start with other values, by path. They also take the place of what waits there. */
export function startWith(open: OpenAnswers, values: readonly (readonly [path: string, value: HeldValue])[]) {
  const { form } = open
  const given = new Set(values.map(([path]) => path))
  runInAction(() => {
    for (const path of given) form.dropAside(path)
    form.setFieldValues(values)
    setUnaskedAside(open, (path, key) => given.has(path) || given.has(key))
  })
}
