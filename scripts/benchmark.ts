import { chromium } from 'playwright-core'

import { createServer } from '../site/server.ts'
import { buildDevelopmentApp } from './build.ts'
import { findChromium } from './chromium.ts'
import { measureAnswers } from './measureAnswers.ts'
import { measureAthletes } from './measureAthletes.ts'
import { measureForms } from './measureForms.ts'
import { measureReport } from './measureReport.ts'
import { measureStart } from './measureStart.ts'
import { measureTables } from './measureTable.ts'

/** Each prints what it has measured. */
const MEASURES = {
  start: measureStart,
  answers: measureAnswers,
  forms: measureForms,
  tables: measureTables,
  athletes: measureAthletes,
  report: measureReport,
}

/**
 * How long large forms, tables, groups and reports take in a phone-sized browser, in milliseconds. Tells what a change costs, and
 * fails on no figure: `npm run benchmark`, or `npm run benchmark forms` for one of them. APP_FOLDER measures an app that
 * was built before, so that two can be compared.
 */
const wanted = process.argv.slice(2)
const appFolder = process.env['APP_FOLDER'] ?? buildDevelopmentApp()
const browser = await chromium.launch({ args: ['--disable-gpu'], executablePath: findChromium() })
for (const [name, measure] of Object.entries(MEASURES)) {
  if (wanted.length > 0 && !wanted.includes(name)) continue
  // What one measure changes on the site must not slow the next one.
  const server = await createServer({ appFolder })
  await measure(browser, server.address)
  await server.close()
}
await browser.close()
