// oxlint-disable unicorn/consistent-function-scoping -- what runs in the page reaches nothing outside of it
import type { Page } from 'playwright-core'

/** From here on the page notes how long each frame takes. */
export const watchFrames = (page: Page) =>
  page.evaluate(() => {
    const frames: number[] = []
    Object.assign(window, { frames })
    let last = performance.now()
    const next = (now: number) => {
      frames.push(now - last)
      last = now
      if (Object(window).frames === frames) requestAnimationFrame(next)
    }
    requestAnimationFrame(next)
  })

/** A screen draws 60 frames in a second. One that takes more than one and a half of their time is a frame too late. */
export const framesOf = async (page: Page) => {
  const frames: number[] = await page.evaluate(() => Object(window).frames)
  const late = frames.slice(1).filter((time) => time > 25)
  return { frames: frames.length, late: late.length, longest: Math.round(Math.max(...frames.slice(1))) }
}
