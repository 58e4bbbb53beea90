/*
 * Shows whether the device reports being rooted.
 */
import { useEffect, useState } from 'react'

import { Body } from '@/components'
import { device } from '@/platform/device'

const DeviceIntegrityStatus = () => {
  const [isRooted, setIsRooted] = useState(false)
  useEffect(() => {
    // The answer comes later, so NO is shown until then, and it is also what a failed check gives.
    device.isRooted().then(setIsRooted, () => setIsRooted(false))
  }, [])
  return <Body>{`Device is jail broken : ${isRooted ? 'YES' : 'NO'}`}</Body>
}

export default { title: 'Device Integrity', component: DeviceIntegrityStatus }

export const JailBreakDetection = () => <DeviceIntegrityStatus />
