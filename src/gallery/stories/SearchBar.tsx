/*
 * Shows a search bar that reports each change of its text and one that reports after a pause. The
 * first feeds the typed text back as defaultValue and empties it on clear; the second prints what
 * it last reported below the bar.
 */
import { useState } from 'react'

import { Body, DelayedSearchBar, SearchBar } from '@/components'

export default { title: 'Search Bar', component: SearchBar }

export const Search = () => {
  const [text, setText] = useState('')
  return (
    <SearchBar
      defaultValue={text}
      handleClear={() => setText('')}
      handleSearch={() => console.warn('Search button clicked')}
      onChangeText={setText}
    />
  )
}

export const AfterAPause = () => {
  const [found, setFound] = useState('')
  return (
    <>
      <DelayedSearchBar pause={500} onSearch={setFound} />
      <Body>{found}</Body>
    </>
  )
}
