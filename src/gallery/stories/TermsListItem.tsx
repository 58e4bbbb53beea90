/*
 * Shows two terms entries, each followed by a divider. Each entry holds its own accepted state,
 * which starts as true and flips on toggle, so changing one leaves the other alone. Viewing the
 * terms does nothing here.
 */
import { useState } from 'react'
import { View } from 'react-native'

import { Divider } from '@/components'
import { TermsListItem } from '@/session/screens'

export default { title: 'Terms List Item', component: TermsListItem }

const Terms = ({ title }: { title: string }) => {
  const [isAccepted, setIsAccepted] = useState(true)
  return (
    <>
      <TermsListItem
        accepted={isAccepted}
        handleToggle={() => setIsAccepted(!isAccepted)}
        handleView={() => {}}
        title={title}
      />
      <Divider />
    </>
  )
}

export const Example = () => (
  <View>
    <Terms title="Default Terms" />
    <Terms title="Secondary Terms" />
  </View>
)
