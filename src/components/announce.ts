import { useEffect } from 'react'

import { speak } from './speak'

/** A dialog that closes at the same moment would cut the text short. */
const PAUSE = 500

let waiting: ReturnType<typeof setTimeout> | undefined

/** Has screen readers say what somebody who sees the screen reads. Of several texts at once, the last one counts. */
export const announce = (text: string) => {
  clearTimeout(waiting)
  waiting = setTimeout(() => speak(text), PAUSE)
}

/** Says a text once it shows, and each that takes its place. */
export const useAnnouncement = (text: string | undefined) => {
  useEffect(() => {
    if (text) announce(text)
  }, [text])
}
