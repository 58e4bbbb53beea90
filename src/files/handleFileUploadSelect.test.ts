/*
 * Follows a refused camera from the pressed button to the alert, while a form holds unsaved work.
 */
import { unsavedWork } from '@/navigation'
import { openDialogs, pressDialogButton } from '@/platform/dialogs/double'
import { nextPicks, PhotosRefused } from '@/platform/pickers/double'

import { handleFileUploadSelect } from './handleFileUploadSelect'

test('whoever is sent to the settings of an iPhone from a form is told that they lead out of the app', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  const release = unsavedWork.hold('form')
  nextPicks.push(new PhotosRefused())
  handleFileUploadSelect({ onPick: () => {} })
  pressDialogButton('Take Photo')
  // The refusal passes through several promises before the alert opens; setImmediate fires once
  // those have settled.
  await new Promise(setImmediate)
  expect(openDialogs.at(-1)?.message).toContain('Save your work first')
  release()
})
