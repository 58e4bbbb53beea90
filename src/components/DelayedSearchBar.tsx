import { type ComponentProps, useEffect, useRef } from 'react'

import { SearchBar } from './SearchBar'

interface DelayedSearchBarProps extends Omit<
  ComponentProps<typeof SearchBar>,
  'handleClear' | 'onChangeText' | 'value'
> {
  /** Milliseconds without a key before `onSearch` is told; a cleared text is told at once. */
  pause: number
  onSearch: (text: string) => void
}

/**
 * For searches that are too much to run after each key. It keeps its text: another `key` empties it. Given back the text
 * that it told, it would undo a letter typed at the same moment.
 */
export const DelayedSearchBar = ({ pause, onSearch, ...searchBar }: DelayedSearchBarProps) => {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])

  const search = (text: string, delay: number) => {
    clearTimeout(timer.current)
    if (delay === 0) onSearch(text)
    else timer.current = setTimeout(() => onSearch(text), delay)
  }
  return <SearchBar {...searchBar} handleClear={() => search('', 0)} onChangeText={(text) => search(text, pause)} />
}
