/** What devices have measured, as text, by what forms call it. */
export type FieldOutput = Readonly<Record<string, string>>

/** The bytes of one message. One that is too short is no reading. */
export type Packet = readonly number[]

const NO_READING: FieldOutput = {}

/** In place of a measured value. */
const MISSING = 0xff

export function readThermometer([kind, , , temperature]: Packet): FieldOutput {
  if (kind !== 0x46 || temperature === undefined) return NO_READING
  // In tenths of a degree, from 25.6 on.
  const celsius = (temperature + 256) / 10
  const fahrenheit = ((celsius * 9) / 5 + 32).toFixed(1)
  return {
    'kinsa-thermometer-c': String(celsius),
    'kinsa-thermometer-f': fahrenheit,
    'kinsa-thermometer': fahrenheit,
  }
}

export function readOximeter(packet: Packet): FieldOutput {
  const [start, length = 0, kind] = packet
  if (packet.length < 13 || start !== 0x77 || ![0x11, 0x0d].includes(length) || kind !== 0x05) return NO_READING
  const values = {
    'masimo-pulseox': packet[8],
    'masimo-pulseox-spo2': packet[8],
    'masimo-pulseox-pr': packet[10],
    'masimo-pulseox-pi': packet[12],
  }
  const measured = Object.entries(values).filter(([, value]) => value !== MISSING)
  return Object.fromEntries(measured.map(([reading, value]) => [reading, String(value)]))
}

export function readScale([flags, low, high]: Packet): FieldOutput {
  if (flags === undefined || low === undefined || high === undefined) return NO_READING
  const count = high * 256 + low
  // Somebody has stepped off it.
  if (count === 0) return NO_READING
  const isInPounds = (flags & 1) === 1
  const weight = count * (isInPounds ? 0.01 : 0.005)
  return {
    'rice-lake-healthweigh-kg': (isInPounds ? weight * 0.453592 : weight).toFixed(1),
    'rice-lake-healthweigh-lbs': (isInPounds ? weight : weight * 2.205).toFixed(1),
    'rice-lake-healthweigh': weight.toFixed(1),
  }
}
