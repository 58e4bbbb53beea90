/*
 * Works out one page of a report table from the stored entries. The settings name a form, people
 * and a period; the matching entries are split into lines, one for a row, and narrowed by the
 * filters. Columns are functions that draw a text from a line, so sorting and printing share one
 * list of them. The order of steps matters: limit per person, filter, add people without lines,
 * sort, and cut the page out last.
 */
import type { EventJSONValue, ReportData, ReportSettings } from '../src/api/records.ts'
import { cellReader, siteDate } from './cellText.ts'
import { EVENT, fieldsOf, type Form, PROFILE } from './data/formBuilder.ts'
import { timeText } from './data/entryBuilder.ts'
import type { Person } from './data/people.ts'
import type { Organisation } from './organisation.ts'
import { readPeriod } from './reportDates.ts'
import { selectEntries } from './selectEntries.ts'
import { type Row, rowFilter } from './rowFilter.ts'

/** A line of the report: a row of an entry, or somebody without any. */
interface Line {
  entry: EventJSONValue | undefined
  person: Person
  row: Row
}

interface Column {
  name: string
  textOf: (line: Line) => string
  /** What lines are sorted by, when it isn't the text. */
  sortBy?: (line: Line) => string
}

const fullName = ({ user }: Person) => `${user.firstName} ${user.lastName}`

/**
 * Month and day become one number that keeps calendar order, since no month has more than 31 days.
 * Born on 15 March 1990 gives 2 * 31 + 15 = 77; on 10 March 2020 the number is 72, so the birthday
 * is still to come and the age is 30 - 1 = 29.
 */
const ageOf = ({ user }: Person, now = new Date()) => {
  const birth = new Date(String(user.dateOfBirth))
  const hadBirthday = now.getMonth() * 31 + now.getDate() >= birth.getMonth() * 31 + birth.getDate()
  return now.getFullYear() - birth.getFullYear() - Number(!hadBirthday)
}

const clock = (time: unknown) => timeText(new Date(Number(time)))

const columnsOf = (organisation: Organisation, form: Form, { properties, formIDToFieldName }: ReportSettings) => {
  // Properties are texts, so a column appears on exactly 'true'; a missing property leaves it out.
  const has = (property: string) => properties[property] === 'true'
  const dateText = (time: unknown) => siteDate(organisation, time)
  const about = (
    name: string,
    member: 'startTime' | 'finishTime' | 'enteredOnTime' | 'updatedAt',
    read = dateText,
  ) => ({
    name,
    textOf: ({ entry }: Line) => (entry ? read(entry[member]) : ''),
    // Sorts by the stored moment, because a formatted date would not sort in order of time. A line
    // without an entry gets an empty key.
    sortBy: ({ entry }: Line) => String(entry?.[member] ?? ''),
  })
  const groupsOf = ({ user }: Person) =>
    organisation.groups.all.filter(({ athleteIds }) => athleteIds.includes(user.id)).map(({ name }) => name)
  // An entry without a known author gives an empty text: `Number(undefined)` is NaN, which equals
  // no id.
  const nameOf = (id: unknown) => {
    const person = organisation.people.find(({ user }) => user.id === Number(id))
    return person ? fullName(person) : ''
  }
  const fieldText = cellReader(organisation, form)
  const all: (Column | false)[] = [
    about('Date', 'startTime'),
    has('start-time') && about('Start Time', 'startTime', clock),
    has('finish-time') && about('Finish Time', 'finishTime', clock),
    has('includeusercolumn') && { name: 'About', textOf: ({ person }) => fullName(person) },
    has('include-dob') && {
      name: 'Date Of Birth',
      textOf: ({ person }) => dateText(Date.parse(String(person.user.dateOfBirth))),
    },
    has('include-age') && { name: 'Age', textOf: ({ person }) => String(ageOf(person)) },
    has('include-sex') && { name: 'Sex', textOf: ({ person }) => (person.user.sex === 1 ? 'Female' : 'Male') },
    has('include-groups') && { name: 'Groups', textOf: ({ person }) => groupsOf(person).join(', ') },
    has('includebycolumn') && { name: 'by', textOf: ({ entry }) => nameOf(entry?.enteredBy) },
    has('date-of-first-entry') && about('Creation Date', 'enteredOnTime'),
    has('date-last-updated') && about('Last Updated', 'updatedAt'),
  ]
  const chosen = formIDToFieldName?.[form.schema.id] ?? []
  // The whole record takes the fields in the form's order; otherwise the order of the chosen names
  // decides.
  const names = has('include-whole-record') ? fieldsOf(form).map(({ name }) => name) : chosen
  return [
    ...all.filter((column) => column !== false),
    ...names.map((name): Column => ({
      name,
      textOf: ({ row }) => fieldText(row, name),
      // The raw value is the key, so the way in which `fieldText` shows a value has no influence
      // on the order.
      sortBy: ({ row }) => row[name] ?? '',
    })),
  ]
}

/**
 * Two numbers compare by value, so '9' comes before '10', which as texts would be the other way
 * round. Empty texts are kept out of this because `Number('')` is 0 and a blank would pass for a
 * zero.
 */
const compareTexts = (one: string, other: string) => {
  const [first, second] = [Number(one), Number(other)]
  if (one !== '' && other !== '' && !Number.isNaN(first) && !Number.isNaN(second)) return first - second
  return one.localeCompare(other)
}

/**
 * Follows the first sort setting alone. Without one, or with a name that no column has, lines keep
 * the order they came in. The sort is stable, so equal keys keep that order too.
 */
const sortLines = (lines: Line[], columns: readonly Column[], sortBy: ReportSettings['sortBy']) => {
  const column = columns.find(({ name }) => name === sortBy?.[0]?.columnName)
  if (!column) return lines
  const { textOf, sortBy: keyOf = textOf } = column
  const direction = sortBy?.[0]?.ascending ? 1 : -1
  return lines.toSorted((one, other) => direction * compareTexts(keyOf(one), keyOf(other)))
}

/**
 * Needs the entries newest first, as `selectEntries` returns them, because it keeps the first
 * `count` that it meets of each person. With a count of 2 and entries of 11, 12, 11, 11, the last
 * is dropped.
 */
const newestOfEach = (entries: EventJSONValue[], count: number) => {
  const seen = new Map<string, number>()
  return entries.filter(({ userId }) => {
    const number = (seen.get(String(userId)) ?? 0) + 1
    seen.set(String(userId), number)
    return number <= count
  })
}

/** One page of a report, worked out from the entries that there are now. */
export const runReport = (organisation: Organisation, settings: ReportSettings, asking: Person): ReportData => {
  // One report covers one form. Keys that are whole numbers come in ascending order, so the lowest
  // id wins if there are several.
  const [formId] = Object.keys(settings.formIDToFieldName ?? {})
  const type = settings.properties['run-for-profiles'] === 'true' ? PROFILE : EVENT
  const form = organisation.form(type, Number(formId), asking)
  const people = (settings.selectedUserIds ?? []).map((id) => organisation.person(id, asking))
  const { maximumResults, ...period } = readPeriod(settings.dateSelection)
  // Profiles are selected whatever their date: spreading `false` adds nothing, so the period
  // applies to events alone.
  const found = selectEntries(type === PROFILE ? organisation.profiles : organisation.entries, {
    formId: form.schema.id,
    userIds: people.map(({ user }) => user.id),
    ...(type === EVENT && period),
  })

  const byId = new Map(people.map((person) => [person.user.id, person]))
  const columns = columnsOf(organisation, form, settings)
  const fieldNames = fieldsOf(form).map(({ name }) => name)
  const meets = rowFilter(settings.filters)
  // The limit counts entries before the filters run, so a person may end up with fewer. Zero or
  // less means no limit. An entry's first row stays even when blank; later ones need a value in a
  // field of the form.
  const lines = (maximumResults > 0 ? newestOfEach(found, maximumResults) : found)
    .flatMap((entry) =>
      Object.values(entry.rows)
        .filter((row, index) => index === 0 || fieldNames.some((name) => row[name]))
        .flatMap((row): Line[] => {
          const person = byId.get(Number(entry.userId))
          return person ? [{ entry, person, row }] : []
        }),
    )
    .filter(({ row }) => meets(row))
  // Taken after the filters, so somebody whose rows were all filtered out counts as missing as
  // well.
  const present = new Set(lines.map(({ person }) => person))
  const missing = people
    .filter((person) => !present.has(person))
    .map((person) => ({ entry: undefined, person, row: {} }))
  const all = settings.properties['include-users-with-no-rows'] === 'true' ? [...lines, ...missing] : lines

  const [page, limit] = [Number(settings.properties['page'] ?? 0), Number(settings.properties['limit'] ?? 50)]
  const shown = sortLines(all, columns, settings.sortBy).slice(page * limit, (page + 1) * limit)
  // Cells follow the order of `columns`, which both index maps describe. The id -1 marks a person
  // without an entry, and the total counts the lines of all pages.
  return {
    indexToName: Object.fromEntries(columns.map(({ name }, index) => [String(index), name])),
    nameToIndex: Object.fromEntries(columns.map(({ name }, index) => [name, index])),
    rows: shown.map((line) => columns.map(({ textOf }) => textOf(line))),
    ids: shown.map(({ entry }) => Number(entry?.id ?? -1)),
    totalRowCount: all.length,
  }
}
