import { useCallback } from 'react'

import { useTranslation } from '@/i18n'

import { type FilterableField, getFormItem } from './filterRows'

/** What filters need to know of fields, in the user's language. */
export function useFormFilters() {
  const { t } = useTranslation()
  return { getFormItem: useCallback((field: FilterableField) => getFormItem(field, t), [t]) }
}
