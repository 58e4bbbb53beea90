/** A change to a generated source file. Fails when the place isn't found, as after an update of the template. */
module.exports = (pattern, replacement) => (mod) => {
  const contents = mod.modResults.contents.replace(pattern, replacement)
  if (contents === mod.modResults.contents) throw new Error(`The generated project has changed: ${pattern}`)
  mod.modResults.contents = contents
  return mod
}
