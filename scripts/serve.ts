import { describeSignIns } from '../site/signIns.ts'

export const print = (line: string) => process.stdout.write(`${line}\n`)

/** Who may connect: this machine only, unless HOST says otherwise. */
export const hostname = process.env['HOST'] ?? '127.0.0.1'

/** PORT where it is set, else the first free one from 8080 on. */
export const onFreePort = async <Server>(listen: (port: number) => Promise<Server>): Promise<Server> => {
  const wanted = Number(process.env['PORT'])
  for (let port = wanted || 8080; ; port++) {
    try {
      return await listen(port)
    } catch (error) {
      const isTaken = error instanceof Error && 'code' in error && error.code === 'EADDRINUSE'
      if (!isTaken) throw error
      if (!wanted) continue
      print(`Port ${port} is in use: choose another with PORT, or leave it out.`)
      process.exit(1)
    }
  }
}

export const printAddress = (address: string) =>
  print(`\nThe app is at ${address}\n\n${describeSignIns(address)}\n\nCtrl+C ends it.`)
