/**
 * Prints Bluetooth messages to the console under one common prefix.
 */
export const log = (text: string) => console.log(`[Bluetooth]: ${text}`)
