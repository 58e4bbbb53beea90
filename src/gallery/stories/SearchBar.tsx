import { useState } from 'react'

import { SearchBar } from '@/components'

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
