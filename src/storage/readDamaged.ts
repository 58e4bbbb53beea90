import { readJSON } from '@/api'

/** The members of a record or the items of a list, as texts. One that is cut off comes last, and isn't whole. */
function splitJSON(text: string) {
  const parts: string[] = []
  let depth = 0
  let start = 1
  let isInText = false
  for (let at = 0; at < text.length; at++) {
    const char = text[at]
    if (isInText && char === '\\') at++
    else if (char === '"') isInText = !isInText
    else if (!isInText) {
      if (char === '[' || char === '{') depth++
      else if (char === ']' || char === '}') depth--
      if (depth === 0 || (depth === 1 && char === ',')) {
        parts.push(text.slice(start, at))
        start = at + 1
      }
      if (depth === 0) return { whole: parts, cut: '' }
    }
  }
  return { whole: parts, cut: text.slice(start) }
}

/** Up to the first that can't be read: behind it, nobody knows where one begins. */
function readItems(list: string) {
  const items = splitJSON(list).whole.map(readJSON)
  return items.slice(0, items.includes(undefined) ? items.indexOf(undefined) : items.length)
}

/** A member that isn't whole may be a list with items that are. */
function readMember(member: string): [string, unknown][] {
  const record = readJSON(`{${member}}`)
  if (record) return Object.entries(record)
  const [, name = '', list] = /^"(\w+)":(\[.*)$/s.exec(member) ?? []
  return list ? [[name, readItems(list)]] : []
}

/**
 * What can be read of the text of a record or a list, after a power cut in the middle of a write. Whatever isn't whole is
 * left out: half an entry would pass for another one.
 */
export function readDamaged(text: string): unknown {
  if (text.startsWith('[')) return readItems(text)
  if (!text.startsWith('{')) return undefined
  const { whole, cut } = splitJSON(text)
  // A number that is cut off would pass for another one.
  const last = /^"\w+":\[/.test(cut) ? [cut] : []
  return Object.fromEntries([...whole, ...last].flatMap(readMember))
}
