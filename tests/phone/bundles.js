const { readdirSync, readFileSync } = require('node:fs')
const path = require('node:path')
const { Script } = require('node:vm')

/** The script that `expo export` has made for a platform. */
function readBundle(folder, platform) {
  const place = path.join(folder, '_expo/static/js', platform)
  const [file] = readdirSync(place)
  return readFileSync(path.join(place, file), 'utf8')
}

const compile = (code) => new Script(code, { filename: 'bundle.js' })

module.exports = { compile, readBundle }
