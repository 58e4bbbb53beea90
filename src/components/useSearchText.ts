import { useState } from 'react'

import { track } from '@/analytics'

/**
 * The text of a search field, and what takes a new one. Analytics hears on which screen somebody searches, and not for
 * what: it can be an injury.
 */
export function useSearchText(searchScreen: string) {
  const [text, setText] = useState('')
  const searchFor = (searchString: string) => {
    setText(searchString)
    if (searchString.trim() && !text.trim()) track('Search Completed', { searchScreen })
  }
  return [text, searchFor] as const
}
