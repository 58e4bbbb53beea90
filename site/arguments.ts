import { RpcException } from './refusals.ts'

/**
 * The named arguments of an operation, checked as they are read: an app that sends the wrong kind of value finds out
 * here and not on an organisation's server.
 */
export class Arguments {
  readonly #values: Record<string, unknown>

  constructor(values: Record<string, unknown>) {
    this.#values = values
  }

  /** Whether a value other than null was sent. */
  has(name: string): boolean {
    return this.#values[name] !== undefined && this.#values[name] !== null
  }

  text(name: string): string {
    const value = this.#values[name]
    return typeof value === 'string' ? value : this.#refuse(name, 'a text')
  }

  /** Codes arrive as numbers unless they have letters. */
  code(name: string): string {
    const value = this.#values[name]
    return typeof value === 'number' ? String(value) : this.text(name)
  }

  boolean(name: string): boolean {
    const value = this.#values[name]
    return typeof value === 'boolean' ? value : this.#refuse(name, 'a boolean')
  }

  /** Ids and times arrive as numbers or as their decimal text. */
  number(name: string): number {
    return asNumber(this.#values[name]) ?? this.#refuse(name, 'a number')
  }

  numbers(name: string): number[] {
    return this.#list(name).map((value) => asNumber(value) ?? this.#refuse(name, 'a list of numbers'))
  }

  record(name: string): Record<string, unknown> {
    const value = this.#values[name]
    return isRecord(value) ? value : this.#refuse(name, 'a record')
  }

  records(name: string): Record<string, unknown>[] {
    return this.#list(name).map((value) => (isRecord(value) ? value : this.#refuse(name, 'a list of records')))
  }

  #list(name: string): unknown[] {
    const value = this.#values[name]
    return Array.isArray(value) ? value : this.#refuse(name, 'a list')
  }

  #refuse(name: string, expected: string): never {
    throw new RpcException('IllegalArgumentException', `"${name}" must be ${expected}`)
  }
}

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const asNumber = (value: unknown): number | undefined => {
  const number = typeof value === 'string' && value.trim() !== '' ? Number(value) : value
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined
}
