/*
 * Checks what `readKioskCredentials` hands over for one link, depending on whether the kept entry
 * names the link's user and site, others, or nobody.
 */
import { AppConfig } from '@/config'
import { storedCredentials } from '@/platform/credentials/double'

import { readKioskCredentials } from './kioskCredentials'

/**
 * It names no `app`, so these cases go through the shared keychain; on Android nothing would be
 * read.
 */
const link = { URL: 'https://demo.example.com/northside', userId: 7, username: 'anna' }
const kept = { url: link.URL, username: 'anna' }

test.each([
  ['its own user and site', kept, { isForLink: true, password: 'pool-1' }],
  [
    'a site of the link’s author',
    { ...kept, url: 'https://demo.example.com/southside' },
    { isForLink: false, password: '' },
  ],
  ['another user', { ...kept, username: 'ben' }, { isForLink: false, password: '' }],
  ['nobody in particular', {}, { isForLink: false, password: 'pool-1' }],
])('what a former app kept for %s', async (_, fields, expected) => {
  // The key ends in the link's `userId`, and the url and username travel as JSON in the entry's
  // own username.
  storedCredentials.set(`${AppConfig.ACCESS_GROUP}/kelvora:migration:7`, {
    secret: 'pool-1',
    username: JSON.stringify(fields),
  })
  expect(await readKioskCredentials(link)).toMatchObject(expected)
})
