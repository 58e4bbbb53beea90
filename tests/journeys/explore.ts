import type { Page } from 'playwright-core'

interface Control {
  /** Among all controls of the page. */
  index: number
  role: string
  name: string
}

/** A screen with the sheets and dialogs that are open over it, and the names of the controls that lead there. */
interface Place {
  name: string
  path: readonly string[]
}

const CONTROLS = 'button, a, [role=link], [role=tab], [role=combobox], [role=menuitem]'
const DIALOGS = 'dialog[open], [role=dialog]'
const WAYS_BACK = /^(Back|Close|Cancel|OK|Discard entry)$/
const SAVES = /^(Save|Submit|Update)/

const placeOf = (page: Page) =>
  page.evaluate((selector) => {
    const dialogs = [...document.querySelectorAll(selector)].filter((dialog) => !dialog.closest('[inert]'))
    const names = dialogs.map((dialog) => dialog.ariaLabel ?? dialog.querySelector('[aria-label]')?.ariaLabel ?? '')
    const title = [...document.querySelectorAll('h1')].find((heading) => heading.checkVisibility())?.textContent ?? ''
    return [`${document.title} ${title}`.trim(), ...names].join(' > ')
  }, DIALOGS)

/** What can be pressed, but no more than three of each look: the rows of a list lead to the same screen. */
const controlsOf = (page: Page): Promise<Control[]> =>
  page.evaluate(
    ([all, dialogs]) => {
      const top = [...document.querySelectorAll(dialogs)].findLast((dialog) => !dialog.closest('[inert]')) ?? document
      const controls = [...document.querySelectorAll<HTMLElement>(all)].map((element, index) => {
        const role = element.role ?? element.tagName
        const name = element.ariaLabel ?? element.textContent
        const isLabelled = element.ariaLabel !== null
        const look = role === 'tab' ? name : [role, isLabelled, element.className, element.style.cssText].join()
        return { element, index, look, name, role }
      })
      const usable = controls.filter(
        ({ element }) =>
          top.contains(element) &&
          element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) &&
          !element.closest('[inert], [aria-hidden=true], [aria-disabled=true], :disabled'),
      )
      const alike = [...Map.groupBy(usable, ({ look }) => look).values()]
      return alike.flatMap((some) => some.slice(0, 3)).map(({ index, name, role }) => ({ index, name, role }))
    },
    [CONTROLS, DIALOGS] as const,
  )

/** Until nothing moves or loads any more, or for three seconds. */
const settle = async (page: Page) => {
  let before = ''
  for (let count = 0; count < 30; count++) {
    await page.waitForTimeout(100)
    const now = await page.evaluate((dialogs) => {
      const tops = [...document.querySelectorAll(dialogs)].map((dialog) => dialog.getBoundingClientRect().top)
      // The screens below keep theirs.
      const busy = [...document.querySelectorAll('[role=progressbar]')].filter((spinner) => spinner.checkVisibility())
      // A dialog is one only once it has slid in.
      const moving = document.getAnimations().filter(({ effect }) => effect?.getTiming().iterations !== Infinity)
      return [document.title, document.body.innerText.length, ...tops, busy.length + moving.length].join()
    }, DIALOGS)
    if (now === before && now.endsWith(',0')) return
    before = now
  }
}

const press = async (page: Page, { index }: Control) => {
  await page.evaluate(
    ([all, place]) => {
      const control = document.querySelectorAll<HTMLElement>(all)[place]
      control?.focus()
      control?.click()
    },
    [CONTROLS, index] as const,
  )
  await settle(page)
}

const pressNamed = async (page: Page, name: string) => {
  const control = (await controlsOf(page)).find((candidate) => candidate.name === name)
  if (control) await press(page, control)
  return control !== undefined
}

const leave = async (page: Page) => {
  const here = await placeOf(page)
  await page.keyboard.press('Escape')
  await settle(page)
  if ((await placeOf(page)) !== here) return true
  const way = (await controlsOf(page)).findLast(({ name }) => WAYS_BACK.test(name))
  if (way) await press(page, way)
  return way !== undefined
}

interface Exploration {
  /** Places that are known are passed through, but neither visited nor searched again. */
  known: Set<string>
  visit: (place: string) => Promise<void>
}

/**
 * Presses everything that it finds, from where the page stands, and visits each new place that this leads to. Of a sheet
 * or a dialog it presses only what opens another one.
 */
export const explore = async (page: Page, { known, visit }: Exploration) => {
  /** The first step of a path can be taken at the start, and beside every tab when it is one. */
  const returnTo = async ({ name, path: [first, ...others] }: Place) => {
    for (let tries = 0; tries < 5; tries++) {
      if ((await placeOf(page)) === name) return true
      if (first !== undefined && (await pressNamed(page, first))) {
        for (const step of others) await pressNamed(page, step)
      } else if (!(await leave(page))) return false
    }
    return false
  }

  const search = async (place: Place) => {
    const isDialog = place.name.includes(' > ')
    const controls = (await controlsOf(page)).filter(({ name, role }) =>
      isDialog ? role === 'combobox' : !WAYS_BACK.test(name) && !SAVES.test(name) && role !== 'tab',
    )
    const screens: Place[] = []
    // From below: what closes a section stands above it.
    for (const { name: control } of controls.toReversed()) {
      if (!(await returnTo(place))) break
      await pressNamed(page, control)
      const name = await placeOf(page)
      // A dialog is the same one wherever it opens.
      const key = name.split(' > ').at(-1) ?? ''
      if (known.has(key)) continue
      known.add(key)
      await visit(name)
      const next = { name, path: [...place.path, control] }
      // Some screens are left only by signing out, so they come last.
      if (name.includes(' > ')) await search(next)
      else screens.push(next)
    }
    for (const screen of screens) if (await returnTo(screen)) await search(screen)
  }

  await settle(page)
  const start = {
    name: await placeOf(page),
    path: await page.getByRole('tab', { selected: true }).allTextContents(),
  }
  if (!known.has(start.name)) await visit(start.name)
  known.add(start.name)
  await search(start)
  await returnTo(start)
}
