/*
 * Shows the tick with no options and with one, two and three. The stories differ only in the texts
 * they pass; a shared wrapper turns these into options and holds the chosen value.
 */
import { useState } from 'react'

import { Tick } from '@/components'

import { Margin } from '../Margin'
import { toOptions } from '../options'

export default { title: 'Tick', component: Tick, decorators: [Margin] }

const TickWith = ({ values }: { values: readonly string[] }) => {
  // Allows null besides text and numbers, so onChange may also report null and have it stored.
  const [value, setValue] = useState<string | number | null>('')
  return <Tick onChange={setValue} translatedOptions={toOptions(values)} value={value} />
}

export const NoOptions = () => <TickWith values={[]} />
export const OneOption = () => <TickWith values={['Yes']} />
export const TwoOptions = () => <TickWith values={['Yes', 'No']} />
export const MoreThanTwoOptions = () => <TickWith values={['Yes', 'No', 'Maybe']} />
