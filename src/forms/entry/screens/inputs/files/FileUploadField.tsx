/*
 * Shows the files of a field and lets the user add, remove or clear them. The field's value is one
 * text, with a pair for each file and '|' between them; `readFilePairs` takes it apart, and
 * `FormFiles` tells which pairs still have an upload. New files go to `formFiles.add`, while
 * removing and clearing write the value through `onChange`. `FileList` then draws each pair as a
 * picture or as a row, by its file name.
 */
import { observer } from 'mobx-react-lite'
import { View } from 'react-native'

import { Body, Button, FieldErrorText, firstPress, TextLink } from '@/components'
import { getFileInfo, handleFileUploadSelect, isImageFile, readFilePairs } from '@/files'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { fileLimits } from '../../../open/files/fileLimits'
import type { FormFiles } from '../../../open/files/FormFiles'
import { asText, useFormState } from '../../../values'
import { useFormRenderer } from '../../form/FormRendererProvider'
import type { FieldInputProps } from '../contract'
import { FileUploadDocument } from './FileUploadDocument'
import { FileUploadImage } from './FileUploadImage'
import { uploadingText } from './uploadingText'
import type { FileProps } from './useOpening'

interface FileFieldProps extends FieldInputProps {
  /** Of the database's record that has the files. Without it, the open form's entry has them. */
  recordId?: number
}

/** The files of a field: those that it has, those on their way, and how to add more. */
export const FileUploadField = (input: FileFieldProps) => {
  // Missing until the form is ready; the field draws nothing so long. `Files` is a component of
  // its own so that its hooks can count on `formFiles`.
  const formFiles = useFormRenderer().ready?.files
  return formFiles ? <Files {...input} formFiles={formFiles} /> : null
}

const Files = observer(({ formFiles, ...input }: FileFieldProps & { formFiles: FormFiles }) => {
  const { field, value, onChange, readOnly, hasError, label, path, recordId } = input
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const form = useFormState()

  const pairs = readFilePairs(asText(value))
  // A pair whose upload exists but isn't under way counts neither here nor in `stored`, yet it
  // takes up room in `isFull`. With one file uploading, one stopped and one stored, these are 1
  // and 1, and the limit is held against 3.
  const underWay = pairs.filter((pair) => formFiles.uploadOf(pair)?.isUnderWay).length
  const stored = pairs.filter((pair) => !formFiles.uploadOf(pair)).length
  const isSeveral = field.formItemType === 'Documents'
  // `count` may be `Infinity`: then no maximum is shown and `isFull` stays false, so the button to
  // add remains.
  const limits = fileLimits(field)
  const isFull = pairs.length >= limits.count

  // Reads the value from the form at the time of the press, not from the last render, so that a
  // file added in between isn't written away. Without 'b', 'a|b|c' becomes 'a|c'; without its only
  // pair, the value is the empty text that clearing also writes.
  const remove = (removed: string) =>
    onChange(
      readFilePairs(asText(form.valueAt(path)))
        .filter((pair) => pair !== removed)
        .join('|'),
    )
  const choose = () =>
    handleFileUploadSelect({
      type: field.formItemType === 'Image' ? 'image' : 'document',
      multiple: isSeveral,
      // Notes in `formFiles` which field the camera was opened for and when, and takes the note
      // back once it closes.
      onCamera: (isOpen) => formFiles.setCamera(isOpen ? { path, openedAt: Date.now() } : null),
      // The value isn't touched here: `formFiles` gets the path along with the files, to know
      // which field they are for.
      onPick: (picked) => formFiles.add(path, picked),
    })

  const addText = t(`components.form.file-upload-field.${isSeveral ? 'upload-files' : 'upload-file'}`)
  return (
    <View style={applyStyle('gap-2')}>
      <View style={applyStyle('flex-row justify-between')}>
        <Body style={applyStyle('text-grayscale-400')}>
          {isSeveral
            ? limits.count < Infinity &&
              t('components.form.file-upload-field.maximum-limit-files', { number: limits.count })
            : t('components.form.file-upload-field.maximum-one-file')}
        </Body>
        {stored > 0 && !readOnly && (
          <TextLink role="button" onPress={() => onChange('')}>
            {t(`components.form.file-upload-field.${isSeveral ? 'clear-all' : 'clear'}`)}
          </TextLink>
        )}
      </View>
      <FileList formFiles={formFiles} pairs={pairs} readOnly={readOnly} recordId={recordId} onRemove={remove} />
      {!readOnly && !isFull && (
        <>
          <Button
            accessibilityLabel={`${addText}: ${label}`}
            leftIcon="plus"
            style={hasError && applyStyle('border-danger-400')}
            type="dotted"
            onPress={choose}
          >
            {addText}
          </Button>
          {pairs.length > 0 && (
            <Body style={applyStyle('text-center text-grayscale-400')}>
              {uploadingText(t, underWay)}
              {stored > 0 && `${stored} completed`}
            </Body>
          )}
        </>
      )}
      {!readOnly && isFull && (
        <Body style={applyStyle(hasError ? 'text-danger-400' : 'text-grayscale-400')}>
          {limits.count === 1
            ? t('components.form.file-upload-field.reached-limit-of-upload')
            : t('components.form.file-upload-field.reached-limit-of-uploads', { maxFileCount: limits.count })}
        </Body>
      )}
    </View>
  )
})

/**
 * What all files of the list share. The pair and a removal without arguments differ for each file,
 * so `propsOf` adds them.
 */
interface FileListProps extends Omit<FileProps, 'pair' | 'onRemove'> {
  pairs: readonly string[]
  onRemove: (pair: string) => void
}

/**
 * Goes by the file's name and not by the field's type, so a photo in a 'Documents' field also
 * stands among the pictures.
 */
const isPicture = (pair: string) => isImageFile(getFileInfo(pair).fileFullName)

/** Pictures stand in a row above the other files. */
const FileList = observer(({ pairs, onRemove, ...shown }: FileListProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const pictures = pairs.filter(isPicture)
  // The squares have no room for a message, so theirs are gathered below the row; a document shows
  // its own. An empty list in `flatMap` adds nothing, so pictures without an error leave no gap
  // between the commas.
  const failures = pictures.flatMap((pair) => shown.formFiles.uploadOf(pair)?.errorMessage || [])
  const propsOf = (pair: string) => ({ ...shown, pair, onRemove: firstPress(() => onRemove(pair)) })
  return (
    <>
      {pictures.length > 0 && (
        <View style={applyStyle('flex-row flex-wrap')}>
          {pictures.map((pair) => (
            <FileUploadImage key={pair} {...propsOf(pair)} />
          ))}
        </View>
      )}
      <FieldErrorText
        error={
          failures.length > 0
            ? `${t('components.form.file-upload-field.failed-to-upload')} ${failures.join(', ')}`
            : undefined
        }
      />
      {pairs
        .filter((pair) => !isPicture(pair))
        .map((pair) => (
          <FileUploadDocument key={pair} {...propsOf(pair)} />
        ))}
    </>
  )
})
