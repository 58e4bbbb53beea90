/*
 * Shows the way back beside a spinner; pressing it does nothing here.
 */
import { BusySpinner, WayBack } from '@/components'

export default { title: 'Way Back', component: WayBack }

/** It shows after 15 seconds. */
export const BesideASpinner = () => (
  <>
    <BusySpinner />
    <WayBack onPress={() => {}} />
  </>
)
