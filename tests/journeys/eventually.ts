/** Asserts what comes in its own time, as a table's new order does. Fails with the assertion's own reason. */
export const eventually = async (assertion: () => Promise<void>) => {
  const giveUpAt = Date.now() + 30_000
  for (;;) {
    try {
      return await assertion()
    } catch (reason) {
      if (Date.now() > giveUpAt) throw reason
      await new Promise((resolve) => {
        setTimeout(resolve, 100)
      })
    }
  }
}
