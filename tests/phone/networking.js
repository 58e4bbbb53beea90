/**
 * The module through which the app sends its requests. Each system takes them in its own way. `send` gets the answer, and
 * `emit` tells the script of it.
 */
function createNetworking({ platform, emit, send }) {
  let count = 0

  async function answer(id, url, options) {
    const texts = [url, options.method, ...Object.values(options.headers)]
    // Android ends the app.
    if (!texts.every((text) => typeof text === 'string')) throw new TypeError(`A header of ${url} is no text`)
    try {
      const { status, headers, text } = await send(url, options)
      emit('didReceiveNetworkResponse', [id, status, headers, url])
      // Of an empty text an iPhone tells nothing.
      if (text || platform === 'android') emit('didReceiveNetworkData', [id, text])
      emit('didCompleteNetworkResponse', [id, null, false])
    } catch (failure) {
      emit('didCompleteNetworkResponse', [id, failure.message, false])
    }
  }

  const sendRequest = {
    android: (method, url, id, headers, { string: body }) =>
      void answer(id, url, { body, headers: Object.fromEntries(headers), method }),
    ios({ method, url, headers, data: { string: body } }, tellId) {
      const id = ++count
      tellId(id)
      void answer(id, url, { body, headers, method })
    },
  }
  return { abortRequest() {}, addListener() {}, removeListeners() {}, sendRequest: sendRequest[platform] }
}

module.exports = { createNetworking }
