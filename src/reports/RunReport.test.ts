/*
 * Checks how a `RunReport` joins its pages, when it counts as complete, and how `readReportPage`
 * turns a raw answer into a page. The pages come from stubs, so no server is involved.
 */
import { DEFAULT_LIMIT_MOBILE } from './reportSettings'
import { type ReportPage, readReportPage, RunReport } from './RunReport'

/** Rows of a table stand under the id of their entry, many to one. */
const rows = (from: number, to: number) =>
  Array.from({ length: to - from }, (_, index) => ({ id: 7, cells: [`row ${from + index}`] }))

/**
 * Rows `from` up to but not including `to`: `page(250, 300, 300)` holds `row 250` to `row 299`.
 */
const page = (from: number, to: number, totalRowCount: number): ReportPage => ({
  columns: ['Name'],
  rows: rows(from, to),
  totalRowCount,
})

const textsOf = (report: RunReport) => report.rows.map(({ cells }) => cells[0])

beforeEach(() => jest.spyOn(console, 'warn').mockImplementation())

test('a page that fails is asked for again, and none is asked for twice at once', async () => {
  const fetchPage = jest
    .fn<Promise<ReportPage>, [number]>()
    .mockRejectedValueOnce(new Error('503'))
    .mockResolvedValueOnce(page(250, 300, 300))
  const report = new RunReport(page(0, 250, 300), fetchPage)
  // Both calls share one request, which fails without rejecting. The next call asks for page 1
  // again, hence `[[1], [1]]`; once complete, the report asks for nothing more.
  await Promise.all([report.fetchNextPage(), report.fetchNextPage()])
  expect(report).toMatchObject({ pageFailure: expect.any(Error), requestedRowCount: DEFAULT_LIMIT_MOBILE })
  await report.fetchNextPage()
  expect(fetchPage.mock.calls).toEqual([[1], [1]])
  expect(textsOf(report)).toEqual(rows(0, 300).map(({ cells }) => cells[0]))
  expect(report).toMatchObject({ isComplete: true, pageFailure: null })
  await report.fetchNextPage()
  expect(fetchPage).toHaveBeenCalledTimes(2)
})

test('entries that arrive between two pages repeat no row, and hide none', async () => {
  // The total grows from 400 to 402, so rows 248 and 249 come a second time and are dropped. That
  // makes 250 + 150 = 400 rows, two short of the new total.
  const shifted = new RunReport(page(0, 250, 400), async () => page(248, 400, 402))
  await shifted.fetchNextPage()
  expect(textsOf(shifted)).toEqual(rows(0, 400).map(({ cells }) => cells[0]))
  expect(shifted.isComplete).toBe(false)

  // The same text in two rows is no repetition when nothing has arrived.
  const twins = new RunReport(page(0, 250, 260), async () => page(249, 259, 260))
  // The total is still 260, so the second `row 249` is kept: 250 + 10.
  await twins.fetchNextPage()
  expect(twins.rows).toHaveLength(260)
})

test('a report whose rows the server has not counted is whole once a page is not full', async () => {
  // A total of 0 means not counted. The first 250 rows fill a page, so more may follow; the next
  // 50 don't.
  const report = new RunReport(page(0, 250, 0), async () => page(250, 300, 0))
  expect(report.isComplete).toBe(false)
  await report.fetchNextPage()
  expect(report.isComplete).toBe(true)
})

test('columns stand in the order of their places, a row that is none is left out with its id, and an answer without a table is a failure', () => {
  // Sorted as text, `10` would come before `2`. The null row takes id 4 with it, so the other
  // keeps 5.
  const value = { indexToName: { 10: 'Last', 2: 'First' }, rows: [null, [1, null]], ids: ['4', '5'] }
  expect(readReportPage(value)).toEqual({
    columns: ['First', 'Last'],
    rows: [{ id: 5, cells: ['1', ''] }],
    totalRowCount: 0,
  })
  expect(() => readReportPage(undefined)).toThrow('no table')
})
