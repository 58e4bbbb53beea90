/*
 * Offers the camera, the photo library and, where the caller allows it, the file picker in one
 * dialog. The function returns at once, and what was picked arrives later through `onPick`. Each
 * option runs through `take`, which stays silent on an empty pick and turns a failure into a log
 * entry and an alert, so the caller hears of neither.
 */
import { logFailure } from '@/api'
import { i18n } from '@/i18n'
import { unsavedWork } from '@/navigation'
import { device } from '@/platform/device'
import { dialogs } from '@/platform/dialogs'
import { links } from '@/platform/links'
import { type PhotoSource, type PickedFile, pickers, PhotosRefused } from '@/platform/pickers'

interface FileChoice {
  type?: 'document' | 'image'
  /** Whether several files can be taken at once, from among files. */
  multiple?: boolean
  /** Whether there is a choice beside photos. */
  hasFiles?: boolean
  /** Hears that the camera opens, and that it has closed. The system may end the app in between. */
  onCamera?: (isOpen: boolean) => void
  /** Isn't called when the user changes their mind. */
  onPick: (files: readonly PickedFile[]) => void
}

/** Asks where a new file comes from, and gives it. */
export function handleFileUploadSelect({
  type = 'document',
  multiple = false,
  hasFiles = true,
  onCamera,
  onPick,
}: FileChoice) {
  const { t } = i18n
  const take = async (pick: () => Promise<readonly PickedFile[]>, explain: (failure: unknown) => void) => {
    try {
      const files = await pick()
      // An error that `onPick` throws at once also ends in the catch below; one from a promise
      // that it returns does not.
      if (files.length > 0) onPick(files)
    } catch (failure) {
      logFailure('[UPLOADS] Nothing could be picked', failure)
      explain(failure)
    }
  }
  const pickPhoto = (source: PhotoSource) =>
    take(
      () => pickers.pickPhoto(source),
      (failure) => (failure instanceof PhotosRefused ? explainRefusal(source) : explainFailure()),
    )
  const takePhoto = async () => {
    onCamera?.(true)
    await pickPhoto('camera')
    // Reached after a refusal or an error too, as `take` catches them. `onPick` has had the photo
    // by then.
    onCamera?.(false)
  }

  const photoOptions = [
    { text: t('components.form.file-upload-field.take-photo'), onPress: () => void takePhoto() },
    {
      text: t('components.form.file-upload-field.upload-from-photo-library'),
      onPress: () => void pickPhoto('library'),
    },
  ]
  const fileOption = {
    text: t('components.form.file-upload-field.upload-from-files'),
    onPress: () =>
      void take(() => pickers.pickFiles({ imagesOnly: type === 'image', several: multiple }), explainFailure),
  }
  // The type goes first: an image field keeps the singular title even with `multiple` set.
  const title = type === 'image' ? 'upload-image' : multiple ? 'upload-files' : 'upload-file'
  dialogs.choose({
    title: t(`components.form.file-upload-field.${title}`),
    message: t('components.form.file-upload-field.select-upload-method'),
    options: hasFiles ? [...photoOptions, fileOption] : photoOptions,
    cancelText: t('components.form.file-upload-field.cancel'),
  })
}

const explainFailure = () => dialogs.alert(i18n.t('errors.title'), i18n.t('screens.form.error-unknown'))

/**
 * Leaves the message empty unless unsaved work is at stake on iOS; the title alone then says which
 * access is needed.
 */
const explainRefusal = (source: PhotoSource) =>
  dialogs.alert(
    i18n.t(
      source === 'camera'
        ? 'components.utils.profile-image-upload.allow-kelvora-access-camera'
        : 'components.utils.profile-image-upload.allow-kelvora-access-photos',
    ),
    device.platform === 'ios' && unsavedWork.exists ? i18n.t('components.utils.profile-image-upload.save-first') : '',
    [
      {
        text: i18n.t('components.utils.profile-image-upload.popup-app-settings'),
        onPress: () => void links.openSettings(),
      },
      { text: i18n.t('components.utils.profile-image-upload.popup-not-now'), style: 'cancel' },
    ],
    { cancellable: true },
  )
