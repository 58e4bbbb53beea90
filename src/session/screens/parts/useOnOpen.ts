import { useEffect, useEffectEvent } from 'react'

/** Takes a step once, when the screen opens. */
export function useOnOpen(step: () => unknown) {
  const open = useEffectEvent(step)
  useEffect(() => void open(), [])
}
