import * as DocumentPicker from 'expo-document-picker'
import { Directory, File, FileMode, Paths } from 'expo-file-system'
import { ImageManipulator, SaveFormat } from 'expo-image-manipulator'
import * as ImagePicker from 'expo-image-picker'
import { startActivityAsync } from 'expo-intent-launcher'
import { Platform } from 'react-native'

import { appendFile } from '../transfer/formFile'
import { typeOf } from '../transfer/localFiles'

import { type PhotoSource, type PickedFile, type Pickers, PhotosRefused } from './contract'
import { photoOf } from './photoOf'

export * from './contract'

const UNKNOWN_TYPE = 'application/octet-stream'
/** The library gives the camera a file there to write into, and deletes it once it has told the app of the photo. */
const CAMERA_FOLDER = 'ImagePicker'
const HEIC = /\.hei[cf]$/i

const pickedFile = (uri: string, name: string | null | undefined, type: string | undefined): PickedFile => {
  const { size, name: ownName } = new File(uri)
  return { name: name || ownName, size, type: type ?? UNKNOWN_TYPE, path: uri }
}

/** Phones keep photos in a form that browsers can't show. Where one can't be converted, it stays what its name says. */
async function withCommonForm(file: PickedFile): Promise<PickedFile> {
  if (!HEIC.test(file.name) || file.type === 'image/jpeg') return { ...file, name: file.name.replace(HEIC, '.jpg') }
  try {
    const picture = await ImageManipulator.manipulate(file.path).renderAsync()
    const { uri } = await picture.saveAsync({ format: SaveFormat.JPEG, compress: 0.9 })
    // Decoded, a large photo takes 190 MB.
    picture.release()
    await pickers.release(file.path)
    return pickedFile(uri, file.name.replace(HEIC, '.jpg'), 'image/jpeg')
  } catch {
    return file
  }
}

async function withCommonForms(files: readonly PickedFile[]) {
  const converted: PickedFile[] = []
  for (const file of files) converted.push(await withCommonForm(file))
  return converted
}

const options: ImagePicker.ImagePickerOptions = {
  mediaTypes: 'images',
  preferredAssetRepresentationMode: ImagePicker.UIImagePickerPreferredAssetRepresentationMode.Compatible,
}

async function openPhotos(source: PhotoSource) {
  if (source === 'library') return ImagePicker.launchImageLibraryAsync(options)
  const { granted } = await ImagePicker.requestCameraPermissionsAsync()
  if (!granted) throw new PhotosRefused()
  return ImagePicker.launchCameraAsync(options)
}

const photosIn = ({ assets }: ImagePicker.ImagePickerResult) =>
  withCommonForms((assets ?? []).map(({ uri, fileName, mimeType }) => pickedFile(uri, fileName, mimeType)))

function explain(failure: unknown): never {
  const { code }: { code?: unknown } = Object(failure)
  throw String(code).includes('PERMISSION') ? new PhotosRefused() : failure
}

export const pickers: Pickers = {
  async pickFiles({ imagesOnly, several }) {
    const { assets } = await DocumentPicker.getDocumentAsync({
      // Android would copy it before the app goes on: a video of a cloud takes a minute, and people end an app that stands.
      copyToCacheDirectory: Platform.OS !== 'android',
      type: imagesOnly ? 'image/*' : '*/*',
      multiple: several,
    })
    return withCommonForms((assets ?? []).map(({ uri, name, mimeType }) => pickedFile(uri, name, mimeType)))
  },

  pickPhoto: async (source) => photosIn(await openPhotos(source).catch(explain)),

  async findLostPhoto(openedAt) {
    const folder = new Directory(Paths.cache, CAMERA_FOLDER)
    // On iPhones the camera is a part of the app, and ends with it.
    if (Platform.OS !== 'android' || !folder.exists) return []
    const photo = photoOf(
      openedAt,
      folder.list().filter((item) => item instanceof File),
    )
    return photo ? withCommonForms([pickedFile(photo.uri, photo.name, photo.type)]) : []
  },

  async saveCopy(path, name) {
    const { data: place } = await startActivityAsync('android.intent.action.CREATE_DOCUMENT', {
      category: 'android.intent.category.OPENABLE',
      extra: { 'android.intent.extra.TITLE': name },
      type: typeOf(path) || UNKNOWN_TYPE,
    })
    if (!place) return false
    const output = new File(place).open(FileMode.Truncate)
    try {
      await appendFile(path, output)
    } finally {
      output.close()
    }
    return true
  },

  async release(path) {
    const file = new File(path)
    if (file.uri.startsWith(Paths.cache.uri) && file.exists) file.delete()
  },
}
