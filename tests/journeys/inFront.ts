import type { Page } from 'playwright-core'

/** A part of the screen in front, also when that screen is still to come: those that it covers keep theirs, hidden. */
export const inFront = (page: Page, testId: string) => page.getByTestId(testId).filter({ visible: true })
