/*
 * Runs the browser's key-value store over a scripted `localStorage`, and checks that clearing one
 * store spares others with similar names.
 */
import { openStore } from './index.web'

/** Like the browser's, it shows its keys as properties. */
const texts: Record<string, string> = {}
const methods = {
  getItem: (key: string) => texts[key] ?? null,
  setItem: (key: string, text: string) => void (texts[key] = text),
  removeItem(key: string) {
    delete texts[key]
  },
}
/**
 * Reading a property gives only the methods, while listing keys reaches `texts` itself, as no trap
 * covers it.
 */
const storage = new Proxy(texts, { get: (_, name) => Reflect.get(methods, name) })
Object.assign(globalThis, { localStorage: storage })

it('clears one store and leaves those whose names begin alike', () => {
  // Both other names start with "kelvora1", so clearing by that bare beginning would empty them
  // too.
  for (const name of ['kelvora1', 'kelvora12', 'kelvora1/x']) openStore(name).set('settings', name)
  openStore('kelvora1').clear()
  expect(openStore('kelvora1').get('settings')).toBeUndefined()
  expect(openStore('kelvora12').get('settings')).toBe('kelvora12')
  expect(openStore('kelvora1/x').get('settings')).toBe('kelvora1/x')
})
