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

/**
 * Throws the page upwards as a thumb does, which the browser then scrolls by itself, script or not. Tells besides the
 * frames how often, and how high, the list's own gaps stood on the screen: what had not been drawn in time is white.
 */
export const fling = async (page: Page) => {
  const devTools = await page.context().newCDPSession(page)
  await page.evaluate(() => {
    const white: number[] = []
    Object.assign(window, { white })
    const look = () => {
      const gaps = [...document.querySelectorAll('[data-testid="list.gap"]')].map((gap) => gap.getBoundingClientRect())
      const heights = gaps.map(({ top, bottom }) => Math.min(bottom, innerHeight) - Math.max(top, 0))
      white.push(Math.max(0, ...heights))
    }
    // Before the app hears of it and draws.
    window.addEventListener('scroll', look, true)
  })
  await watchFrames(page)
  for (let throws = 0; throws < 3; throws++) {
    await devTools.send('Input.synthesizeScrollGesture', {
      x: 200,
      y: 700,
      yDistance: -500,
      speed: 4000,
      preventFling: false,
      gestureSourceType: 'touch',
    })
  }
  await page.waitForTimeout(1500)
  const frames = await framesOf(page)
  const white: number[] = await page.evaluate(() => Object(window).white)
  return {
    ...frames,
    whiteFrames: white.filter((height) => height > 1).length,
    whitest: Math.round(Math.max(0, ...white)),
  }
}
