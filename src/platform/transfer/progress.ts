const INTERVAL = 250

/** Turns counted bytes into reports of whole percent, at most four a second. Nothing is reported without a total. */
export function reportShare(report: ((percent: number) => void) | undefined) {
  let last = -Infinity
  return (done: number, total: number) => {
    const now = Date.now()
    if (!report || total <= 0 || now - last < INTERVAL) return
    last = now
    report(Math.round((done / total) * 100))
  }
}
