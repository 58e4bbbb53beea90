import { askBehind, IUserService, presentRecords, type TermsDocument } from '@/api'
import type { OfflineTerm } from '@/storage'

/** A document that the user accepts, as the device keeps it. */
export const asAcceptedTerm = (document: TermsDocument): OfflineTerm => ({
  ...document,
  accepted: true,
  alwaysAccept: document.properties?.['always-accept'] === 'true',
})

/** What the signed-in user has accepted. */
export async function fetchAcceptedTerms() {
  return presentRecords(await askBehind(() => IUserService.getAcceptedTermsDocsForCurrentUser())).map(asAcceptedTerm)
}
