/*
 * Feeds hand-made packets to getDeviceValue and checks which readings come out as text, and which
 * packets give an empty object. The first table also leads the names of the readings back through
 * getDeviceName, which ties the parsers' keys to the bleProperties lists.
 */
import { getDeviceName, getDeviceValue } from './supportedDevices'

const oximeter = (saturation: number, pulse: number, perfusion: number) => {
  const start = [0x77, 0x11, 0x05, 0, 0, 0, 0, 0]
  // Saturation lands at index 8, pulse at 10 and perfusion at 12: 13 bytes, the fewest that
  // readOximeter accepts.
  return [...start, saturation, 0, pulse, 0, perfusion]
}

test.each([
  ['Kinsa', [70, 0, 0, 110], { 'kinsa-thermometer-c': '36.6', 'kinsa-thermometer-f': '97.9' }],
  ['Kinsa', [70, 0, 0, 114], { 'kinsa-thermometer-c': '37', 'kinsa-thermometer': '98.6' }],
  ['MightySat', oximeter(97, 72, 14), { 'masimo-pulseox-spo2': '97', 'masimo-pulseox-pr': '72' }],
  ['Healthweigh', [1, 88, 27], { 'rice-lake-healthweigh-kg': '31.8', 'rice-lake-healthweigh': '70.0' }],
  ['ShekelScales', [0, 88, 54], { 'rice-lake-healthweigh-kg': '69.6', 'rice-lake-healthweigh-lbs': '153.4' }],
  // Only the lowest bit tells the unit.
  ['Healthweigh', [2, 16, 39], { 'rice-lake-healthweigh-kg': '50.0' }],
  // A double that lies just below the half.
  ['Healthweigh', [0, 30, 0], { 'rice-lake-healthweigh': '0.1' }],
])('%s says with %j what was measured', (device, packet, reading) => {
  const readings = getDeviceValue(packet, device)
  expect(readings).toMatchObject(reading)
  // Else no form would find the device by it.
  const lost = Object.keys(readings).filter((name) => !getDeviceName(name).deviceName?.includes(device))
  expect(lost).toEqual([])
})

test.each([
  ['Kinsa', [71, 0, 0, 110]],
  ['Kinsa', [70, 0]],
  ['MightySat', oximeter(255, 255, 255)],
  ['MightySat', oximeter(97, 72, 14).slice(0, 9)],
  ['Healthweigh', [0, 88]],
  // Somebody has stepped off.
  ['Healthweigh', [1, 0, 0]],
])('%s measures nothing with %j', (device, packet) => {
  expect(getDeviceValue(packet, device)).toEqual({})
})

test('a finger that has just been put in has a pulse before it has a saturation', () => {
  // 255 marks a missing value, and toEqual proves that both names read from the saturation byte
  // are gone.
  expect(getDeviceValue(oximeter(255, 72, 255), 'MightySat')).toEqual({ 'masimo-pulseox-pr': '72' })
})
