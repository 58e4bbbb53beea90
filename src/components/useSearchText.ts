import { useState } from 'react'

import { track } from '@/analytics'

/** The text of a search field, and what takes a new one. Analytics hears of each search, under the name of its screen. */
export function useSearchText(searchScreen: string) {
  const [text, setText] = useState('')
  const searchFor = (searchString: string) => {
    setText(searchString)
    if (searchString.trim()) track('Search Completed', { searchString, searchScreen })
  }
  return [text, searchFor] as const
}
