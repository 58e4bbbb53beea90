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

/** Scrolls by so many points again and again. */
export const scroll = async (page: Page, x: number, y: number, steps = 60) => {
  await watchFrames(page)
  for (let step = 0; step < steps; step++) {
    await page.mouse.wheel(x, y)
    await page.waitForTimeout(16)
  }
  return framesOf(page)
}

/** How many frames a page without any script loses tells how busy the computer is. */
export const scrollBarePage = async (page: Page) => {
  await page.goto('about:blank')
  await page.setContent('<div style="width: 3000px">A line of text</div>'.repeat(200))
  return scroll(page, 0, 60)
}
