/*
 * Answers with the organisation's description, whether or not the caller has a session.
 */
import type { OpenOperations } from './call.ts'

export const applicationOperations: OpenOperations = {
  'application/getApplicationDescriptionMobile': ({ organisation }) => organisation.description,
}
