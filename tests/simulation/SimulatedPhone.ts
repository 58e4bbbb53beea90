import { storedCookies } from '@/platform/cookies/double'
import { storedCredentials } from '@/platform/credentials/double'
import { endListening } from '@/platform/lifecycle/double'

import { Chance } from '../../site/data/chance'
import { SimulatedDevice } from './SimulatedDevice'
import { type Plan, SimulatedSite } from './SimulatedSite'
import { startApp } from './startApp'

const MINUTE = 60_000

/** The app on a phone that has a bad line to the site. Whatever happens follows from the seed. */
export abstract class SimulatedPhone {
  /** What happened, for whoever has to find out why it went wrong. */
  readonly diary: string[] = []
  protected readonly chance: Chance
  protected readonly site: SimulatedSite
  protected readonly device: SimulatedDevice
  protected app: ReturnType<typeof startApp>

  constructor(seed: number, plan?: Plan) {
    storedCookies.clear()
    storedCredentials.clear()
    this.chance = new Chance(seed)
    this.site = new SimulatedSite(this.chance, (text) => this.note(text), plan)
    this.device = new SimulatedDevice(() => this.site.setApp(null))
    this.app = this.startApp()
  }

  protected note(text: string) {
    this.diary.push(`${new Date().toString().slice(4, 24)} ${text}`)
  }

  protected pass(milliseconds: number) {
    return jest.advanceTimersByTimeAsync(milliseconds)
  }

  /** The phone sleeps, and nothing on it runs. */
  protected skip(milliseconds: number) {
    jest.setSystemTime(Date.now() + milliseconds)
  }

  /** Nothing when it fails, or when somebody's patience ends before it. */
  protected async waitFor<Result>(result: Promise<Result>, patience = MINUTE) {
    const outcome: { isKnown: boolean; value?: Result } = { isKnown: false }
    result.then(
      (value) => Object.assign(outcome, { isKnown: true, value }),
      () => Object.assign(outcome, { isKnown: true }),
    )
    for (let waited = 0; !outcome.isKnown && waited < patience; waited += 100) await this.pass(100)
    return outcome.value
  }

  protected async toggleConnection() {
    this.note(this.site.isConnected ? 'The connection goes' : 'The connection returns')
    if (this.site.isConnected) this.site.disconnect()
    else this.site.connect()
  }

  protected async changeLine() {
    const isBad = this.chance.happens(0.7)
    this.note(isBad ? 'The line is bad' : 'The line is good')
    this.site.worsenLine(isBad)
  }

  protected async endSessions() {
    this.note('The site ends all sessions')
    this.site.endSessions()
  }

  /** In the middle of what the app does next. */
  protected async planKill() {
    this.device.killAfter(this.chance.between(1, 8))
  }

  protected startApp(runner?: Parameters<typeof startApp>[0]) {
    const app = startApp(runner)
    this.site.setApp(app)
    return app
  }

  protected endApp() {
    this.device.kill()
    this.app.stop()
    endListening()
    // It would also turn the clock back.
    const now = Date.now()
    jest.clearAllTimers()
    jest.setSystemTime(now)
    this.device.restart()
  }
}
