/*
 * Draws one picture as a square with its thumbnail, and over it the progress, a spinner or the
 * buttons to retry and remove. Two things go on side by side: the upload, known from `uploadOf`,
 * and the fetching of the thumbnail in `useThumbnail`. Either can fail without the other, so each
 * has its own sign: a red border for the upload, a crossed-out image for the thumbnail.
 */
import { observer } from 'mobx-react-lite'
import { useCallback, useEffect, useState } from 'react'
import { Image, View } from 'react-native'

import { BusySpinner, Icon, ProgressRing, Touchable } from '@/components'
import { getFileInfo } from '@/files'
import { useTranslation } from '@/i18n'
import { files } from '@/platform/transfer'
import { Fetched } from '@/state'
import { useTheme } from '@/theme'

import { type FileProps, useOpening } from './useOpening'
import { useRetry } from './useRetry'

/** A picture, as a small square. */
export const FileUploadImage = observer((file: FileProps) => {
  const { pair, formFiles, readOnly, onRemove } = file
  const { applyStyle, getColor, getSize } = useTheme()
  const { t } = useTranslation()
  const { isOpening, press } = useOpening(file)
  const retry = useRetry(formFiles)
  // Renamed, as `hasFailed` below is about the upload. `tryAgain` is spread after `press` and so
  // replaces opening the file with fetching the thumbnail anew; a square that is disabled by its
  // upload stays disabled.
  const { address, hasFailed: isMissing, tryAgain } = useThumbnail(file)
  const { fileFullName } = getFileInfo(pair)
  const upload = formFiles.uploadOf(pair)
  const hasFailed = upload?.status === 'failed'
  const look = 'w-20 h-20 items-center justify-center rounded-md overflow-hidden bg-accent-900 border'
  return (
    <View style={applyStyle('p-1')}>
      <Touchable
        accessibilityLabel={fileFullName}
        {...(upload ? { disabled: true } : press)}
        {...(isMissing && { onPress: tryAgain })}
        style={applyStyle(`${look} ${hasFailed ? 'border-danger-400' : 'border-grayscale-600'}`)}
      >
        {address && (
          <Image
            aria-hidden
            // Decoded in its full size, a large photo takes 190 MB.
            resizeMethod="resize"
            resizeMode="cover"
            source={{ uri: address }}
            style={[applyStyle('absolute inset-0'), upload && applyStyle('opacity-40')]}
          />
        )}
        {upload?.isUnderWay && <ProgressRing label={fileFullName} progress={upload.progress} size={getSize('w-10')} />}
        {(isOpening || (!address && !isMissing)) && <BusySpinner />}
        {isMissing && <Icon color={getColor('text-grayscale-400')} name="image-off-outline" />}
      </Touchable>
      {hasFailed && upload.canRetry && (
        <Icon
          accessibilityLabel={t('components.form.file-upload-field.retry', { fileName: fileFullName })}
          name="refresh"
          size={getSize('w-8')}
          style={applyStyle('absolute top-7 left-7')}
          onPress={() => retry(upload)}
        />
      )}
      {!readOnly && (
        <Icon
          accessibilityLabel={t('components.form.file-upload-field.remove', { fileName: fileFullName })}
          name="close"
          size={getSize('w-4')}
          style={applyStyle('absolute top-0 right-0 p-1 rounded-full bg-grayscale-700')}
          onPress={onRemove}
        />
      )}
    </View>
  )
})

/** The picture itself, from this device: whatever has to come from the server is fetched as a file. */
function useThumbnail({ pair, formFiles, recordId }: Pick<FileProps, 'pair' | 'formFiles' | 'recordId'>) {
  // The initial function runs once, so the same `Fetched` keeps its value through every later
  // render.
  const [picture] = useState(() => new Fetched<string>('[FILES]'))
  // Stays the same function until the file, its record or `formFiles` changes. Made anew in each
  // render, it would set off the effect below each time, and a fetch that causes a render would
  // lead to the next fetch. `void` keeps the promise from React, which expects an effect to return
  // a clean-up function or nothing.
  const load = useCallback(
    () => void picture.fetch(async () => files.addressForView(await formFiles.fetchThumbnail(pair, recordId))),
    [formFiles, pair, picture, recordId],
  )
  useEffect(load, [load])
  // Read while `FileUploadImage` renders, and so within reach of its observer.
  return { address: picture.value, hasFailed: picture.failure !== null, tryAgain: load }
}
