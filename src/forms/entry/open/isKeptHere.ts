import type { FormViewModel } from '@/forms/engine'

type Entry = Pick<FormViewModel, 'isNewEvent' | 'isProfileForm' | 'params' | 'queueId'>

/**
 * Whether the entry is saved on this device, and sent from there. A new one is when there is no connection, and stays so:
 * sent from two places, it could be on the server twice. So is a correction of a group's: nobody else can open them together.
 */
export const isKeptHere = (
  { isNewEvent, isProfileForm, params, queueId }: Entry,
  { isOfflineMode }: { readonly isOfflineMode: boolean },
) =>
  !isProfileForm &&
  (params.isOfflineEntry || queueId !== null || (isOfflineMode && (isNewEvent || params.isGroupEntry)))
