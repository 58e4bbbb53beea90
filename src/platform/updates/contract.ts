import type { ComponentType } from 'react'

/** Wraps the root so that an update published over the air is fetched and used at the next start. */
export type WithUpdates = (root: ComponentType) => ComponentType
