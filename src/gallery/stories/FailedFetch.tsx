/*
 * Shows the failure of a request that got no response.
 */
import { FailedFetch } from '@/components'

export default { title: 'Failed Fetch', component: FailedFetch }

export const OfAList = () => <FailedFetch failure={{ type: 'NoResponse' }} onTryAgain={() => {}} />
