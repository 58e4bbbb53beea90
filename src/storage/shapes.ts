import { isRecord, readNumber, readText } from '@/api'

/**
 * Reads a value that the device has kept as what it should be: an earlier version may have written it, or half of it.
 * Gives nothing for one that is something else, and tells when a part was left out.
 */
export type Shape<Value> = (value: unknown, onLoss: () => void) => Value | undefined

type Shapes = Readonly<Record<string, Shape<unknown>>>

/** The type of what a shape reads. */
export type Shaped<Of> = Of extends Shape<infer Value> ? Exclude<Value, undefined> : never

export type Members<Of> = { [Name in keyof Of]: Shaped<Of[Name]> }
export type MembersIfAny<Of> = { [Name in keyof Of]?: Shaped<Of[Name]> | undefined }

export const text: Shape<string> = (value) => readText(value) ?? undefined
export const number: Shape<number> = (value) => readNumber(value) ?? undefined
export const flag: Shape<boolean> = (value) => (typeof value === 'boolean' ? value : undefined)

export const oneOf =
  <Text extends string>(...texts: readonly Text[]): Shape<Text> =>
  (value) =>
    texts.find((known) => known === value)

/** A part that is missing or null is no loss. */
function readPart<Value>(shape: Shape<Value>, part: unknown, onLoss: () => void) {
  const read = shape(part, onLoss)
  if (read === undefined && part !== undefined && part !== null) onLoss()
  return read
}

/** With something in place of what is missing. */
export const or =
  <Value>(shape: Shape<Value>, other: NoInfer<Value>): Shape<Value> =>
  (value, onLoss) =>
    readPart(shape, value, onLoss) ?? other

export const orNull =
  <Value>(shape: Shape<Value>): Shape<Value | null> =>
  (value, onLoss) =>
    value === null ? null : shape(value, onLoss)

export const list =
  <Item>(item: Shape<Item>): Shape<readonly Item[]> =>
  (value, onLoss) =>
    Array.isArray(value)
      ? value.map((one) => readPart(item, one, onLoss)).filter((one) => one !== undefined)
      : undefined

/** A record whose members are all of one kind, under whatever names. */
export const each =
  <Member>(member: Shape<Member>): Shape<Readonly<Record<string, Member>>> =>
  (value, onLoss) =>
    isRecord(value) && !Array.isArray(value)
      ? Object.fromEntries(
          Object.entries(value).flatMap(([name, one]) => {
            const read = readPart(member, one, onLoss)
            return read === undefined ? [] : [[name, read] as const]
          }),
        )
      : undefined

/** Without one of the first members it's no such record. The others may be missing, and what isn't named stays as it is. */
export const record =
  // oxlint-disable-next-line typescript/no-generated-empty-object-type -- Most records have no others.
  <Needed extends Shapes, More extends Shapes = Record<never, never>>(
    needed: Needed,
    more?: More,
  ): Shape<Members<Needed> & MembersIfAny<More>> =>
    (value, onLoss) => {
      if (!isRecord(value) || Array.isArray(value)) return undefined
      const read: Record<string, unknown> = { ...value }
      for (const [name, shape] of Object.entries<Shape<unknown>>({ ...needed, ...more })) {
        read[name] = readPart(shape, value[name], onLoss)
        if (read[name] !== undefined) continue
        if (name in needed) return undefined
        delete read[name]
      }
      // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- All members have just been read.
      return read as Members<Needed> & MembersIfAny<More>
    }

/** Settings as far as they were stored. The others have defaults. */
export const partly = <Settings extends object>(shapes: {
  readonly [Name in keyof Settings]-?: Shape<Settings[Name]>
}) =>
  // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- No member is there without a value.
  record({}, shapes as Shapes) as Shape<Partial<Settings>>

/** A record with a type of its own, which whoever opens it looks into. */
export const whole =
  <Value extends object>(isUsable: (value: Readonly<Record<string, unknown>>) => boolean = () => true): Shape<Value> =>
  (value) =>
    // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- It's what was written there.
    isRecord(value) && !Array.isArray(value) && isUsable(value) ? (value as Value) : undefined
