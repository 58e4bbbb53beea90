import type { SimilarIds } from '@/forms/engine'
import { changeAppState } from '@/platform/lifecycle/double'

import { SimulatedPhone } from './SimulatedPhone'
import type { OpenedForm } from './startApp'

const SECOND = 1000
const MINUTE = 60 * SECOND
const HOUR = 60 * MINUTE

/** Days of one person with several forms on the screen, whom the phone, the line and the site interrupt all the time. */
export abstract class InterruptedDays<Desk extends { openForm: OpenedForm }> extends SimulatedPhone {
  protected desks: Desk[] = []
  /** Each as often as it stands in the list. */
  protected abstract readonly actions: readonly (() => Promise<void>)[]

  protected abstract signIn(): Promise<void>

  /** After each of the actions. */
  protected lookAround() {}

  protected async act(times: number) {
    for (let count = 0; count < times; count++) {
      await this.chance.pick(this.actions)()
      this.lookAround()
      if (this.device.isKilled) await this.restart()
      else await this.pass(this.chance.pick([0, SECOND, 10 * SECOND, MINUTE]))
    }
  }

  protected leave(desk: Desk) {
    desk.openForm.leave(true)
    this.desks = this.desks.filter((other) => other !== desk)
  }

  /** Whether one of the entries that may be this one holds the same under this name. */
  protected isOnSite(similarIds: SimilarIds = {}, name: string, value: unknown) {
    const ids = Object.values(similarIds)
    return this.site.entries.some(({ id, rows }) => ids.includes(Number(id)) && rows[0]?.[name] === value)
  }

  protected async putAway() {
    this.note('The phone is put away')
    changeAppState('background')
    await this.pass(SECOND)
    this.skip(this.chance.pick([15 * MINUTE, 14 * HOUR]))
    changeAppState('active')
    await this.pass(SECOND)
  }

  protected async restart() {
    this.note('The app is started again')
    this.desks = []
    await this.pass(0)
    this.endApp()
    this.app = this.startApp()
    await this.pass(0)
    await this.signIn()
  }
}
