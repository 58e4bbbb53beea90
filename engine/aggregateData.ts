import type { Rows } from './cells.ts'

/** What the server knows of people's earlier entries, as linked and history fields need it. By the person's id. */
export type AggregateData = Readonly<Record<string, EarlierEntries | undefined>>

/** By the form's id: the rows of its entries, oldest first. A form is missing while nobody knows its entries. */
export interface EarlierEntries {
  readonly events?: EntriesByForm
  readonly profiles?: EntriesByForm
}

type EntriesByForm = Readonly<Record<string, readonly Rows[] | undefined>>
