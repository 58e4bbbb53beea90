/** What devices have measured, as text, by what forms call it. */
export type FieldOutput = Readonly<Record<string, string>>

type Packet = readonly number[]

interface Parser {
  /** The device's name, or what forms call a reading of it. */
  for: readonly string[]
  /** A packet with fewer bytes is no reading. */
  length: number
  parse: (packet: Packet) => FieldOutput
}

const NO_READING: FieldOutput = {}

/** In place of a measured value. */
const MISSING = 0xff

const parseThermometer: Parser['parse'] = ([kind, , , temperature = 0]) => {
  if (kind !== 0x46) return NO_READING
  // In tenths of a degree, from 25.6 on.
  const celsius = (temperature + 256) / 10
  const fahrenheit = ((celsius * 9) / 5 + 32).toFixed(1)
  return {
    'kinsa-thermometer-c': String(celsius),
    'kinsa-thermometer-f': fahrenheit,
    'kinsa-thermometer': fahrenheit,
  }
}

const parseOximeter: Parser['parse'] = (packet) => {
  const [start, length = 0, kind] = packet
  if (start !== 0x77 || ![0x11, 0x0d].includes(length) || kind !== 0x05) return NO_READING
  const values = {
    'masimo-pulseox': packet[8],
    'masimo-pulseox-spo2': packet[8],
    'masimo-pulseox-pr': packet[10],
    'masimo-pulseox-pi': packet[12],
  }
  const measured = Object.entries(values).filter(([, value]) => value !== MISSING)
  return Object.fromEntries(measured.map(([reading, value]) => [reading, String(value)]))
}

const parseScale: Parser['parse'] = ([flags = 0, low = 0, high = 0]) => {
  const count = high * 256 + low
  const isInPounds = (flags & 1) === 1
  const weight = count * (isInPounds ? 0.01 : 0.005)
  return {
    'rice-lake-healthweigh-kg': (isInPounds ? weight * 0.453592 : weight).toFixed(1),
    'rice-lake-healthweigh-lbs': (isInPounds ? weight : weight * 2.205).toFixed(1),
    'rice-lake-healthweigh': weight.toFixed(1),
  }
}

const PARSERS: readonly Parser[] = [
  { for: ['Kinsa', 'kinsa-thermometer'], length: 4, parse: parseThermometer },
  { for: ['MightySat', 'masimo-pulseox'], length: 13, parse: parseOximeter },
  {
    for: [
      'ShekelScales',
      'Healthweigh',
      'rice-lake-healthweigh',
      'rice-lake-healthweigh-kg',
      'rice-lake-healthweigh-lbs',
    ],
    length: 3,
    parse: parseScale,
  },
]

/** What a device says in one packet; nothing when that is no reading. */
export function getDeviceValue(packet: Packet, device: string): FieldOutput {
  const parser = PARSERS.find((known) => known.for.includes(device))
  if (!parser) return { value: packet.join('-') }
  return packet.length < parser.length ? NO_READING : parser.parse(packet)
}
