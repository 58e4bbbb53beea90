/*
 * Words the number of uploads under way: nothing for 0, a text of its own for 1.
 */
import type { Translate } from '@/i18n'

export function uploadingText(t: Translate, count: number) {
  if (count === 0) return ''
  if (count === 1) return t('components.form.file-upload-field.one-file-uploading')
  return t('components.form.file-upload-field.number-files-uploading', { number: count })
}
