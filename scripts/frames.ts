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

/** A thumb that flicks upwards, again and again: the browser goes on scrolling by itself, whether scripts keep up or not. */
const flick = async (page: Page, times: number) => {
  const devTools = await page.context().newCDPSession(page)
  for (let flicks = 0; flicks < times; flicks++) {
    // Each has the same speed, however long the events take to arrive.
    let timestamp = Date.now() / 1000
    const touch = async (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) => {
      const touchPoints = y === undefined ? [] : [{ x: 380, y }]
      await devTools.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp })
      timestamp += 0.03
    }
    await touch('touchStart', 750)
    for (let y = 650; y >= 150; y -= 100) await touch('touchMove', y)
    await touch('touchEnd')
    await page.waitForTimeout(250)
  }
}

/**
 * How a list keeps up with a fling. Tells besides the frames in how many of them a part of the screen was white, as the
 * list's rows there had not been drawn in time, and how high it was at most.
 */
export const fling = async (page: Page) => {
  await page.evaluate(() => {
    const seen = { white: [0], top: 0 }
    Object.assign(window, { seen })
    const look = ({ target }: Event) => {
      const gaps = [...document.querySelectorAll('[data-testid="list.gap"]')].map((gap) => gap.getBoundingClientRect())
      seen.white.push(...gaps.map(({ top, bottom }) => Math.min(bottom, innerHeight) - Math.max(top, 0)))
      seen.top = target instanceof Element ? target.scrollTop : scrollY
    }
    // Before the app hears of it and draws.
    window.addEventListener('scroll', look, true)
  })
  await watchFrames(page)
  await flick(page, 5)
  await page.waitForTimeout(1500)
  const frames = await framesOf(page)
  const { white, top }: { white: number[]; top: number } = await page.evaluate(() => Object(window).seen)
  const whiteFrames = white.filter((height) => height > 1).length
  return { points: Math.round(top), ...frames, whiteFrames, whitest: Math.round(Math.max(...white)) }
}
