/** What fields about the body hold, as texts. Their inputs have a door of their own, `screens`. */
export { parseBodyDiagramValue } from './areas/areaValue'
export { nameOf } from './areas/nameOf'
export { injuryAsText } from './osics/injuryTexts'
export { readInjuries } from './osics/injuryValue'
