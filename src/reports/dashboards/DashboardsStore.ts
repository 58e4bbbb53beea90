import { reaction } from 'mobx'

import {
  Comparator,
  type DashboardRecord,
  hostOf,
  ICustomDashboardService,
  JoinOp,
  kelvoraAPI,
  type QueryFilter,
  readList,
  readNumber,
  readRecord,
  readText,
  type UserRecord,
} from '@/api'
import { sortStrings } from '@/forms/engine'
import { parseLanguage } from '@/i18n'
import { askServer, type Connection } from '@/offline'
import { Fetched, observeFields } from '@/state'

import { splitDashboardName } from './splitDashboardName'

export interface DashboardSummary {
  id: number
  name: string
  mainCategory: string | undefined
}

export interface DashboardCategory {
  /** Nothing for the dashboards without a category, which come last. */
  name: string | undefined
  dashboards: readonly DashboardSummary[]
}

interface DashboardsParts {
  readonly auth: { readonly isAuthed: boolean }
  readonly offline: Connection
  readonly user: { readonly user: Pick<UserRecord, 'favoriteDashboards' | 'language'> | null }
}

const ON_MOBILE: QueryFilter = {
  comparisons: {
    branches: [{ leaf: { comp: Comparator.IS, fieldName: 'showOnMobile', negated: false, valueBoolean: [true] } }],
    op: JoinOp.AND,
  },
  limit: -1,
  offset: -1,
}

/** The dashboards that the site offers on a phone. Each is a page of the server. */
export class DashboardsStore {
  private readonly list = new Fetched<readonly DashboardSummary[]>('[DASHBOARDS]')
  private readonly parts: DashboardsParts | null

  /** Without its parts it has no dashboards. */
  constructor(parts: DashboardsParts | null) {
    this.parts = parts
    observeFields(this, { except: ['list', 'parts'] })
  }

  /** By name; empty until they are fetched. */
  get allDashboards(): readonly DashboardSummary[] {
    return this.list.value ?? []
  }

  /** By category; null until they are fetched. */
  get dashboards(): readonly DashboardCategory[] | null {
    return this.list.value && groupByCategory(this.list.value)
  }

  /** In the order in which the user has them. */
  get favoriteDashboards() {
    const ids = this.parts?.user.user?.favoriteDashboards ?? []
    return ids.flatMap((id) => this.getDashboardById(id) ?? [])
  }

  get isRefreshing() {
    return this.list.isRunning
  }

  /** Why they could not be fetched the last time, if so. */
  get failure() {
    return this.list.failure
  }

  async fetchDashboards() {
    const { parts } = this
    if (parts) await this.list.fetchOnce(() => askForDashboards(parts.offline))
  }

  /** The same for whoever reads the list already. */
  async renewDashboards() {
    const { parts } = this
    if (parts) await this.list.renew(() => askForDashboards(parts.offline))
  }

  getDashboardById = (id: number | string) => this.allDashboards.find((dashboard) => dashboard.id === Number(id))

  getDashboardUri(id: number) {
    const locale = parseLanguage(this.parts?.user.user?.language)
    return `${kelvoraAPI.kelvoraAPIUrl}/dashboard?dashboardid=${id}&dashboardType=custom&locale=${locale}`
  }

  /** Whether a page is the server's own. An address that only begins like it is somebody else's. */
  isKelvoraURL(address: string) {
    const host = hostOf(address)
    return host !== undefined && host === hostOf(kelvoraAPI.server)
  }

  /** For a screen that shows dashboards: fetches them now and at each sign-in, until the returned function is called. */
  follow() {
    return reaction(
      () => this.parts?.auth.isAuthed,
      (isAuthed) => isAuthed && void this.fetchDashboards(),
      { fireImmediately: true },
    )
  }

  /** Forgets them at the end of each session, until the returned function is called. */
  start() {
    return reaction(
      () => this.parts?.auth.isAuthed,
      (isAuthed) => isAuthed || this.list.clear(),
    )
  }
}

async function askForDashboards(offline: Connection): Promise<readonly DashboardSummary[]> {
  const reply = await askServer(offline, ICustomDashboardService.getSummary(ON_MOBILE))
  if (!readNumber(reply?.totalCount)) return []
  return readList(reply?.objects)
    .flatMap(readDashboard)
    .toSorted((one, other) => sortStrings(one.name, other.name))
}

function readDashboard(value: unknown): DashboardSummary[] {
  const { id, name } = readRecord<DashboardRecord>(value)
  const [number, text] = [readNumber(id), readText(name)]
  if (!number || !text) return []
  return [{ id: number, ...splitDashboardName(text) }]
}

const groupByCategory = (dashboards: readonly DashboardSummary[]): DashboardCategory[] =>
  [...new Set(dashboards.map(({ mainCategory }) => mainCategory))]
    .toSorted(sortStrings)
    .map((name) => ({ name, dashboards: dashboards.filter(({ mainCategory }) => mainCategory === name) }))
