/*
 * Turns a day's category samples into the columns of the mindfulness, menstruation and sexual
 * activity forms. Each table maps a column name to a function that takes a sample and gives its
 * cell; a sync reads one type of sample from the day and has the day build the columns with such a
 * table.
 */
import type { CategorySample, HealthRecord } from '@/platform/health'

import { cervicalMucusQualities, menstrualFlows } from './caseNames'
import { type Columns, end, source, start, summarySync } from './summarySync'

/** 1 for yes, 0 for no or nothing. */
const flag =
  (key: string) =>
  ({ metadata }: HealthRecord) =>
    Number(metadata?.[key]) || 0

const MINDFULNESS: Columns<CategorySample> = {
  'Mindfulness Start': start,
  'Mindfulness End': end,
  'Mindfulness Source': source,
}

/**
 * A flow that menstrualFlows has no name for leaves its cell empty.
 */
const MENSTRUATION: Columns<CategorySample> = {
  'Menstruation Time': start,
  'Menstruation Flow': ({ value }) => menstrualFlows[value] ?? '',
  'Menstruation Source': source,
  'Menstruation HKWasUserEntered': flag('HKWasUserEntered'),
  'Menstruation Start of Cycle': flag('HKMenstrualCycleStart'),
}

const SPOTTING: Columns<CategorySample> = {
  'Spotting Time': start,
  'Spotting Source': source,
  'Spotting HKWasUserEntered': flag('HKWasUserEntered'),
}

const CERVICAL_MUCUS: Columns<CategorySample> = {
  'CMQ Time': start,
  'Cervical Mucus Quality': ({ value }) => cervicalMucusQualities[value] ?? '',
  'CMQ Source': source,
  'CMQ HKWasUserEntered': flag('HKWasUserEntered'),
}

/**
 * Only a metadata value of exactly true counts, so a sample without metadata reads "Protection Not
 * Used" and "No".
 */
const SEXUAL_ACTIVITY: Columns<CategorySample> = {
  'Sexual Activity Time': start,
  'Sexual Activity Protection': ({ metadata }) =>
    metadata?.['HKSexualActivityProtectionUsed'] === true ? 'Protection Used' : 'Protection Not Used',
  'Sexual Activity Source': source,
  'SA HKWasUserEntered': ({ metadata }) => (metadata?.['HKWasUserEntered'] === true ? 'Yes' : 'No'),
}

export const mindfulnessSync = summarySync(async (day) =>
  day.tableOf(await day.category('HKCategoryTypeIdentifierMindfulSession'), MINDFULNESS),
)

/**
 * The three tables share the form's rows by position, not by time: the first mucus sample stands
 * beside the first flow. Their column names must stay distinct, or a later spread would replace an
 * earlier column.
 */
export const menstrualCycleSync = summarySync(async (day) => ({
  ...day.tableOf(await day.category('HKCategoryTypeIdentifierMenstrualFlow'), MENSTRUATION),
  ...day.tableOf(await day.category('HKCategoryTypeIdentifierIntermenstrualBleeding'), SPOTTING),
  ...day.tableOf(await day.category('HKCategoryTypeIdentifierCervicalMucusQuality'), CERVICAL_MUCUS),
}))

export const sexualActivitySync = summarySync(async (day) =>
  day.tableOf(await day.category('HKCategoryTypeIdentifierSexualActivity'), SEXUAL_ACTIVITY),
)
