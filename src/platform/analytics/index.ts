/*
 * Sends events through Segment's client, after turning their properties into plain JSON and
 * cutting the query off their links. The import of `randomValues` has to stay first, because the
 * library needs `crypto` while it loads.
 */
import './randomValues'
import { createClient, Plugin, PluginType, type SegmentEvent } from '@segment/analytics-react-native'

import type { Analytics, AnalyticsProperties } from './contract'

export * from './contract'

/** Links that open the app can carry sign-in codes and tokens behind their "?". */
class LinksWithoutQuery extends Plugin {
  override type = PluginType.enrichment

  override execute(event: SegmentEvent) {
    if ('properties' in event && typeof event.properties?.['url'] === 'string') {
      event.properties['url'] = event.properties['url'].replace(/[?#].*/, '')
    }
    return event
  }
}

/** The service takes plain JSON. */
const plain = (properties: AnalyticsProperties) => JSON.parse(JSON.stringify(properties))

export const analytics: Analytics = {
  createClient(options) {
    if (!options.writeKey) {
      console.info('Analytics are off: this build has no key for them.')
      return null
    }
    const client = createClient(options)
    client.add({ plugin: new LinksWithoutQuery() })
    return {
      // The copy drops undefined values and turns dates into ISO strings; nobody waits for the
      // sending.
      track: (name, properties) => void client.track(name, plain(properties)),
      screen: (name, properties) => void client.screen(name, plain(properties)),
      identify: (userId, traits) => void client.identify(userId, plain(traits)),
    }
  },
}
