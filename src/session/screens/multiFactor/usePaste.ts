import { useEffect, useState } from 'react'

import { clipboard } from '@/platform/clipboard'
import { lifecycle } from '@/platform/lifecycle'

/** Whether there is a text to paste, which somebody may copy in another app meanwhile, and the way to a code in it. */
export function usePaste(length: number) {
  const [hasText, setHasText] = useState(false)

  useEffect(() => {
    const check = () => void clipboard.hasText().then(setHasText)
    check()
    const stops = [clipboard.onChange(check), lifecycle.onStateChange(check)]
    return () => stops.forEach((stop) => stop())
  }, [])

  /** The digits of the code, whatever stands between them. A text without a code leaves the clipboard. */
  const readCode = async () => {
    const digits = (await clipboard.read()).replaceAll(/\D/g, '')
    if (digits.length === length) return Array.from(digits)
    await clipboard.write('')
    setHasText(false)
    return null
  }
  return { hasText, readCode }
}
