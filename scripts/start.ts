/*
 * Builds the development app, then serves it on a free port and prints its address.
 */
import { createServer } from '../site/server.ts'
import { buildDevelopmentApp } from './build.ts'
import { hostname, onFreePort, print, printAddress } from './serve.ts'

const appFolder = buildDevelopmentApp()
const server = await onFreePort((port) => createServer({ appFolder, hostname, log: print, port }))
printAddress(server.address)
