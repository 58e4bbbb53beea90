/*
 * Starts the server with the options of the command line, then prints its address and the
 * sign-ins.
 */
import { parseArgs } from 'node:util'

import { createServer } from './server.ts'
import { describeSignIns } from './signIns.ts'

const { values } = parseArgs({
  options: { port: { type: 'string', default: '8080' }, app: { type: 'string' }, hostname: { type: 'string' } },
})

const log = (line: string) => process.stdout.write(`${line}\n`)

/**
 * Options that weren't given are left out entirely, not passed as undefined.
 */
const server = await createServer({
  port: Number(values.port),
  log,
  ...(values.app !== undefined && { appFolder: values.app }),
  ...(values.hostname !== undefined && { hostname: values.hostname }),
})
log(`${server.address}\n\n${describeSignIns(server.address)}`)
