import type { performKelvoraRequest, RequestMethod, RequestOptions } from './request'

/** Any answer can be empty. */
export type Answer<Body> = Promise<Body | null | undefined>

/** Some operations say "done" with an empty answer. Then a text, list or record says what went wrong. */
export const isEmptyAnswer = (answer: unknown) => Object.keys(Object(answer ?? '')).length === 0

/** How an operation travels. In `path`, ":name" stands for an argument; `query` and `body` list names: "id, filter". */
export interface Route extends Pick<RequestOptions, 'answer' | 'answersByPlace' | 'timeout'> {
  method: RequestMethod
  path: string
  query?: string
  body?: string
}

/** A service's functions: those listed in `Called` have types, the others take and give anything. */
export type Service<Name, Operation extends PropertyKey, Called> = CalledOf<Name, Called> &
  Readonly<Record<Exclude<Operation, keyof CalledOf<Name, Called>>, (...args: readonly unknown[]) => Promise<unknown>>>

export type CalledOf<Name, Called> = Name extends keyof Called ? Called[Name] : object

/**
 * The function that calls an operation. It takes the values for the names in path, query and body, in this order; a
 * name that stands in two of them is given once.
 */
export function operation(request: typeof performKelvoraRequest, { method, path, query, body, ...options }: Route) {
  return (...args: readonly unknown[]) => {
    const inPath = Array.from(path.matchAll(/:(\w+)/g), ([, name]) => name!)
    const names = new Set([...inPath, ...listed(query), ...listed(body)])
    const given = new Map(Array.from(names, (name, index) => [name, args[index]]))
    const members = (list: string) => Object.fromEntries(listed(list).map((name) => [name, given.get(name)]))

    return request(
      body === undefined ? null : members(body),
      method,
      path.replace(/:(\w+)/g, (_, name: string) => encodeURIComponent(String(given.get(name)))),
      query === undefined ? null : members(query),
      options,
    )
  }
}

function listed(names = '') {
  return names === '' ? [] : names.split(', ')
}
