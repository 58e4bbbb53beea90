import { useEffect } from 'react'
import { useSharedValue } from 'react-native-reanimated'

import { createEvent } from '../event'

import type { Keyboard, UseComingKeyboard } from './contract'

export type * from './contract'

/** Milliseconds. The focus leaves one input before another one has it. */
const MOVING_ON = 50

const TYPED_IN = 'input:not([readonly], [type=checkbox], [type=range]), textarea:not([readonly])'

/**
 * No page knows of the keyboard on its screen, so this one plays a phone's: "#keyboard=300", added to the app's address,
 * gives it one of that height. It covers the app's lower end while somebody types.
 */
class PlayedKeyboard {
  readonly changed = createEvent<number>()
  height = 0
  private readonly keys = document.createElement('div')

  constructor() {
    this.keys.style.cssText = 'position: fixed; inset: auto 0 0; z-index: 2147483647; background: #555'
    // The input keeps the focus.
    this.keys.addEventListener('mousedown', (event) => event.preventDefault())
    addEventListener('hashchange', () => this.follow())
    for (const name of ['focusin', 'focusout']) addEventListener(name, () => setTimeout(() => this.follow(), MOVING_ON))
  }

  private follow() {
    const fullHeight = Number(new URLSearchParams(location.hash.slice(1)).get('keyboard') ?? 0)
    const height = document.activeElement?.matches(TYPED_IN) ? fullHeight : 0
    if (height === this.height) return
    this.height = height
    this.keys.style.height = `${height}px`
    if (height > 0) document.body.append(this.keys)
    else this.keys.remove()
    this.changed.fire(height)
  }
}

const played = new PlayedKeyboard()

export const keyboard: Keyboard = { onChange: played.changed.subscribe }

export const useComingKeyboard: UseComingKeyboard = () => {
  const keyboardHeight = useSharedValue(played.height)
  useEffect(() => keyboard.onChange((height) => keyboardHeight.set(height)), [keyboardHeight])
  return keyboardHeight
}
