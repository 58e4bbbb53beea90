/*
 * Draws one file as a row with its icon, its name and the buttons to retry or remove it. What the
 * row allows depends on `uploadOf`: while there is an upload, the row can't be opened and may show
 * progress or an error; without one, a press opens the file. As an observer, it draws again when
 * the upload's observable state changes.
 */
import { observer } from 'mobx-react-lite'
import { View } from 'react-native'

import { Body, BusySpinner, FieldErrorText, Icon, Touchable } from '@/components'
import { getFileIcon, getFileInfo } from '@/files'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { type FileProps, useOpening } from './useOpening'
import { useRetry } from './useRetry'

/** A file that is no picture, as a row. */
export const FileUploadDocument = observer((file: FileProps) => {
  const { pair, formFiles, readOnly, onRemove } = file
  const { applyStyle, getColor } = useTheme()
  const { t } = useTranslation()
  const { isOpening, press } = useOpening(file)
  const retry = useRetry(formFiles)
  // The shortened name is what is seen; the full one goes to the screen reader and the button
  // labels, where two shortened names could sound alike.
  const { fileFullName, fileNameTruncated, fileExt } = getFileInfo(pair)
  const upload = formFiles.uploadOf(pair)
  // Colours the row and shows the error. The retry button also needs `canRetry`, so a failed file
  // may offer nothing but its removal.
  const hasFailed = upload?.status === 'failed'
  const color = getColor(hasFailed ? 'text-danger-400' : 'text-grayscale-50')
  return (
    <View>
      <View style={applyStyle('flex-row items-center min-h-12 px-3 gap-3 rounded-md overflow-hidden bg-accent-900')}>
        {upload?.isUnderWay && (
          <View
            accessible
            aria-label={fileFullName}
            aria-valuemax={100}
            aria-valuemin={0}
            aria-valuenow={upload.progress}
            role="progressbar"
            style={[applyStyle('absolute left-0 top-0 bottom-0 bg-brand-500/30'), { width: `${upload.progress}%` }]}
          />
        )}
        <Touchable
          accessibilityLabel={fileFullName}
          {...(upload ? { disabled: true } : press)}
          style={applyStyle('flex-1 flex-row items-center gap-3 py-3')}
        >
          {isOpening ? <BusySpinner /> : <Icon color={color} name={getFileIcon(fileExt)} />}
          <Body style={{ color }}>{fileNameTruncated}</Body>
        </Touchable>
        {hasFailed && upload.canRetry && (
          <Icon
            accessibilityLabel={t('components.form.file-upload-field.retry', { fileName: fileFullName })}
            name="refresh"
            onPress={() => retry(upload)}
          />
        )}
        {!readOnly && (
          <Icon
            accessibilityLabel={t('components.form.file-upload-field.remove', { fileName: fileFullName })}
            name="close"
            onPress={onRemove}
          />
        )}
      </View>
      <FieldErrorText error={hasFailed ? upload.errorMessage : undefined} />
    </View>
  )
})
