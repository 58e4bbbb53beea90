import { observable, runInAction, when } from 'mobx'

import {
  IEventService,
  IPerformanceStandardService,
  IReportService,
  type ReportSettings,
  ReportSettingsPageType,
} from '@/api'

import type { ReportForm } from '../controls/ReportForm'
import { SaveReportType } from '../reportSettings'
import { ReportsStore } from '../ReportsStore'
import { OpenReport } from './OpenReport'

const ids = [11, 12, 13]
const settings: ReportSettings = {
  id: 7,
  reportName: 'Load',
  saved: true,
  selectedUserIds: [],
  formIDToFieldName: { 102: ['Load'] },
  properties: {},
  sortBy: [{ columnName: 'Date', ascending: false }],
}
const cells = [
  ['31/01/2027', '100', '05/03/2027'],
  ['02/01/2027', '72.5', ''],
  ['01/02/2026', '', '06/02/2027'],
]

const answerOf = (totalRowCount = cells.length, rows = cells) => ({
  value: { indexToName: { 0: 'Date', 1: 'Load', 2: 'Due On' }, nameToIndex: {}, rows, ids, totalRowCount },
})

const run = jest.spyOn(IEventService, 'runReportWithReportSettingsId')
const save = jest.spyOn(IReportService, 'save')
const lastSent = () => save.mock.lastCall?.[0]

const online = { hasSession: true, isOfflineMode: false }

function openReport(totalRowCount?: number, offline = online, fields: ReportForm['fields'] = null) {
  const reports = new ReportsStore({
    auth: { isAuthed: true },
    forms: {
      allEventForms: [],
      allProfileForms: [],
      eventFailure: null,
      eventForms: [],
      profileFailure: null,
      profileForms: [],
    },
    groups: {
      athletesInCurrentGroup: ids.map((id) => ({ id })),
      currentGroup: {},
      currentGroupFailure: null,
      isRefreshingGroups: false,
      fetchCurrentGroup: async () => {},
      followCurrentGroup: async () => {},
    },
    offline: { isAuthedOffline: false, whileOnline: (answer) => answer },
    user: { user: { id: 2 }, applicationId: 1, getRole: () => 'coach' },
  })
  void reports.fetchPerformanceStandards()
  run.mockResolvedValue(answerOf(totalRowCount))
  return new OpenReport(
    { id: 7, name: 'Load' },
    {
      accounts: { currentAccount: { preferredDateFormat: 'DD/MM/YYYY' } },
      form: { fields },
      groups: { defaultPerformanceStandards: JSON.parse('{"102":"5"}') },
      offline,
      reports,
    },
  )
}

const column = ({ rows }: OpenReport, index: number) => rows.map((row) => row.cells[index])

beforeEach(() => {
  jest.clearAllMocks()
  jest.spyOn(console, 'warn').mockImplementation()
  let stored = settings
  jest.spyOn(IReportService, 'findSavedReport').mockImplementation(async () => stored)
  jest.spyOn(IReportService, 'findNamesOfSavedReports').mockResolvedValue([{ id: 9, name: 'Saved here' }])
  jest.spyOn(IPerformanceStandardService, 'get').mockResolvedValue({ objects: [], totalCount: 0 })
  save.mockImplementation(async (sent) => {
    if (sent.saved) stored = { ...sent, id: 9 }
    return 9
  })
})

test('a whole report is sorted here, by dates and numbers as what they are', async () => {
  const open = openReport()
  await open.refresh()
  await open.sortBy(0)
  expect(column(open, 0)).toEqual(['01/02/2026', '02/01/2027', '31/01/2027'])
  await open.sortBy(1)
  await open.sortBy(1)
  expect(column(open, 1).filter(Boolean)).toEqual(['72.5', '100'])
  await open.sortBy(2)
  expect(column(open, 2)).toEqual(['05/03/2027', '06/02/2027', ''])
  expect(run).toHaveBeenCalledTimes(1)
  expect(open.isChanged).toBe(false)
})

test("the form's fields tell what a column holds that its texts don't", async () => {
  const open = openReport(undefined, undefined, [{ name: 'Load', formItemType: 'Calculation' }])
  run.mockResolvedValueOnce(
    answerOf(3, [
      ['', '100'],
      ['', 'none'],
      ['', '72.5'],
    ]),
  )
  await open.refresh()
  await open.sortBy(1)
  await open.sortBy(1)
  expect(column(open, 1)).toEqual(['72.5', '100', 'none'])
})

test('a report of more pages is sorted by the server, whose order stays', async () => {
  const open = openReport(900)
  await open.refresh()
  await open.sortBy(1)
  expect(lastSent()).toMatchObject({ id: -1, saved: false, sortBy: [{ columnName: 'Load', ascending: false }] })
  expect(open).toMatchObject({ sorting: { column: 1, ascending: false }, isChanged: true })
  expect(column(open, 1)).toEqual(['100', '72.5', ''])
})

test('a refresh keeps the order and all rows, also where the report has grown beyond its pages', async () => {
  const rows = Array.from({ length: 250 }, (_, index) => ['01/02/2026', String(index)])
  const open = openReport()
  run.mockResolvedValueOnce(answerOf(250, rows))
  await open.refresh()
  await open.sortBy(1)
  run.mockResolvedValueOnce(answerOf(251, rows)).mockResolvedValueOnce(answerOf(251, [['01/02/2026', '999']]))
  await open.refresh()
  expect(column(open, 1).slice(0, 2)).toEqual(['999', '249'])
  expect(open).toMatchObject({ sorting: { column: 1, ascending: false }, isChanged: false })

  // Without a page of it nobody would find the place again.
  run.mockResolvedValueOnce(answerOf(251, rows)).mockRejectedValueOnce(new Error('503'))
  await open.refresh()
  expect(open).toMatchObject({ failure: expect.any(Error), rows: { length: 251 } })
})

test('a report that is opened without a connection runs as soon as there is one', () => {
  const offline = observable({ hasSession: false, isOfflineMode: true })
  const open = openReport(undefined, offline)
  const stop = open.start()
  expect(open.isLoading).toBe(false)
  runInAction(() => Object.assign(offline, { hasSession: true, isOfflineMode: false }))
  expect(open.isLoading).toBe(true)
  stop()
})

test('a failed run leaves the report as it was, to change and to save', async () => {
  const open = openReport()
  run.mockRejectedValueOnce(new Error('503'))
  await open.refresh()
  expect(open).toMatchObject({ failure: expect.any(Error), report: null, isChanged: false })
  await open.apply({ selectedUserIds: [11] })
  await expect(open.save('Load', SaveReportType.UPDATE_EXISTING)).rejects.toThrow('nothing to save')
  expect(run).toHaveBeenCalledTimes(1)

  await open.refresh()
  run.mockRejectedValueOnce(new Error('503'))
  await open.apply({ formIDToFieldName: { 102: [] } })
  expect(open.rows).toHaveLength(3)
  expect(open.settings).toMatchObject({ formIDToFieldName: { 102: ['Load'] } })

  // What was asked for is there for another try.
  const asked = { formIDToFieldName: { 102: [] } }
  expect(open.draft).toMatchObject(asked)
  await open.refresh()
  expect(open).toMatchObject({ draft: open.settings, settings: asked })
})

test('nobody waits for a run that only brings up to date what they read', async () => {
  const open = openReport()
  await open.refresh()
  const renewed = open.renew()
  expect(open).toMatchObject({ isAwaited: false, isLoading: true })
  const asked = open.apply({ selectedUserIds: [11] })
  expect(open).toMatchObject({ isAwaited: true })
  await Promise.all([renewed, asked])
  expect(open.settings).toMatchObject({ selectedUserIds: [11] })
})

test.each([
  [SaveReportType.UPDATE_EXISTING, 7, [11], ReportSettingsPageType.FRONT_PAGE],
  [SaveReportType.SAVED_ALL, -1, [], ReportSettingsPageType.REPORTS_PAGE],
  [SaveReportType.SAVED_SELECTED, -1, [11], ReportSettingsPageType.REPORTS_PAGE],
  [SaveReportType.FRONT_PAGE, -1, [11], ReportSettingsPageType.FRONT_PAGE],
])('saved in way %i, it has the id %i and is about %j', async (type, id, selectedUserIds, page) => {
  const open = openReport()
  await open.refresh()
  await open.choosePeople([11])
  expect(open.isChanged).toBe(true)
  await open.save('New name', type)
  expect(save).toHaveBeenLastCalledWith(
    expect.objectContaining({ id, reportName: 'New name', saved: true, selectedUserIds }),
    page,
  )
  expect(open).toMatchObject({ id: 9, name: 'New name', isChanged: false })
})

test('a report saved for some or for all athletes stays so, and in its list, when it is updated', async () => {
  const open = openReport()
  await open.refresh()
  await open.choosePeople([11, 12])
  await open.save('Some', SaveReportType.SAVED_SELECTED)
  await open.apply({ formIDToFieldName: { 102: ['Load', 'RPE'] } })
  await open.save('Some', SaveReportType.UPDATE_EXISTING)
  expect(save).toHaveBeenLastCalledWith(
    expect.objectContaining({ id: 9, selectedUserIds: [11, 12] }),
    ReportSettingsPageType.REPORTS_PAGE,
  )

  await open.apply({ selectedUserIds: [11] })
  await open.save('All', SaveReportType.SAVED_ALL)
  await open.save('All', SaveReportType.UPDATE_EXISTING)
  expect(lastSent()).toMatchObject({ selectedUserIds: [] })
  await open.apply({ selectedUserIds: [12] })
  await open.save('All', SaveReportType.UPDATE_EXISTING)
  expect(lastSent()).toMatchObject({ selectedUserIds: [12] })
})

test('an update keeps what others have changed in the saved report, and shows it', async () => {
  const open = openReport()
  await open.refresh()
  await open.apply({ formIDToFieldName: { 102: ['RPE'] }, customProperties: { 'include-dob': 'false' } })
  const others: ReportSettings = {
    ...settings,
    userId: 3,
    reportName: 'Load of the squad',
    selectedUserIds: [12],
    formIDToFieldName: { 102: ['Load', 'Minutes'] },
    properties: { 'include-dob': 'true' },
  }
  jest.spyOn(IReportService, 'findSavedReport').mockResolvedValue(others)
  await open.save('Load', SaveReportType.UPDATE_EXISTING)
  const merged = { ...others, formIDToFieldName: { 102: ['RPE', 'Minutes'] } }
  expect(lastSent()).toMatchObject(merged)
  await when(() => !open.isLoading)
  expect(open).toMatchObject({ name: 'Load of the squad', isChanged: false, people: [12], settings: merged })
})

test('a report that others have deleted is a new one once it is saved', async () => {
  const open = openReport()
  await open.refresh()
  jest.spyOn(IReportService, 'findSavedReport').mockResolvedValue(null)
  await open.save('Load', SaveReportType.UPDATE_EXISTING)
  expect(save).toHaveBeenLastCalledWith(
    expect.objectContaining({ id: -1, reportName: 'Load' }),
    ReportSettingsPageType.REPORTS_PAGE,
  )
})

test.each([
  ['everybody', [], [11, 12, 13], []],
  ['some, of whom one is in this group', [11, 99], [11], [11, 99]],
  ['some, of whom none is in this group', [99], [11, 12, 13], [99]],
  ['some, until everybody is ticked', [11], [11, 12, 13], []],
])('a report about %s', async (_, before, ticked, selectedUserIds) => {
  jest.spyOn(IReportService, 'findSavedReport').mockResolvedValue({ ...settings, selectedUserIds: before })
  const open = openReport()
  await open.refresh()
  await open.choosePeople(ticked)
  await open.save('Load', SaveReportType.UPDATE_EXISTING)
  expect(lastSent()).toMatchObject({ selectedUserIds })
})

test('what the server leaves out of a saved report keeps nobody from reading it', async () => {
  const bare = JSON.stringify({ ...settings, properties: null, selectedUserIds: null, sortBy: null })
  jest.spyOn(IReportService, 'findSavedReport').mockResolvedValue(JSON.parse(bare))
  const open = openReport()
  await open.refresh()
  expect(open).toMatchObject({ failure: null, people: ids, rules: {} })
  // Without any dates there would be nothing to press for others.
  expect(open.dateSelection).toMatchObject({ type: 'historyselectionmodel' })
})

test('the standard of the group colours a report, also when it comes with a later try', async () => {
  const rules = { Load: { key: 'numeric', value: { defaultResult: '#60D272' } } }
  const standards = JSON.stringify({ objects: [{ id: 5, formId: 102, description: 'Load', rules }] })
  jest
    .spyOn(IPerformanceStandardService, 'get')
    .mockRejectedValueOnce(new Error('503'))
    .mockResolvedValueOnce(JSON.parse(standards))
  const properties = { 'comparison-method': 'Performance standard', 'comparison-method-id': '-2' }
  jest.spyOn(IReportService, 'findSavedReport').mockResolvedValue({ ...settings, properties })
  const open = openReport()
  await open.refresh()
  expect(open.rulesFailure).toEqual(new Error('503'))
  await open.refresh()
  expect(open).toMatchObject({ rules, rulesFailure: null })
})

test('whoever gives up waiting keeps what was there, even when the answer comes', async () => {
  const open = openReport()
  await open.refresh()
  const late = Promise.withResolvers<ReturnType<typeof answerOf>>()
  run.mockReturnValueOnce(late.promise)
  const applied = open.apply({ selectedUserIds: [11] })
  open.giveUp()
  late.resolve(answerOf())
  await applied
  expect(open).toMatchObject({ isLoading: false, isChanged: false })
})
