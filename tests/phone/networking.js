const { taking } = require('./nativeModules')

/** Android ends the app for a header that is no text, and for a missing time to wait. */
function check(method, url, headers, ...ways) {
  taking(['string', 'string', 'string', 'boolean', 'number', 'boolean'], () => {})(method, url, ...ways)
  const texts = Object.values(headers)
  taking(
    Array.from(texts, () => 'string'),
    () => {},
  )(...texts)
}

/**
 * The module through which the app sends its requests. Each system takes them in its own way. `send` gets the answer, and
 * `emit` tells the script of it.
 */
function createNetworking({ platform, emit, send }) {
  let count = 0

  async function answer(id, url, options) {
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
    android(method, url, id, list, { string: body }, ...ways) {
      const headers = Object.fromEntries(list)
      check(method, url, headers, ...ways)
      void answer(id, url, { body, headers, method })
    },
    ios(request, tellId) {
      const { method, url, headers, data, responseType, incrementalUpdates, timeout, withCredentials } = request
      check(method, url, headers, responseType, incrementalUpdates, timeout, withCredentials)
      const id = ++count
      tellId(id)
      void answer(id, url, { body: data.string, headers, method })
    },
  }
  return { abortRequest() {}, addListener() {}, removeListeners() {}, sendRequest: sendRequest[platform] }
}

module.exports = { createNetworking }
