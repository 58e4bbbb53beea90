/** The bundler gives a picture as what an `Image` takes for its source. */
declare module '*.png' {
  import type { ImageSourcePropType } from 'react-native'

  const source: ImageSourcePropType
  export default source
}
