/*
 * Plays a video with the browser's own element, which reports loaded data as ready and an error as
 * failure.
 */
import { StyleSheet } from 'react-native'

import { localAddress } from '../http'

import type { VideoProps } from './contract'

export * from './contract'

/**
 * The style can be a nested list or missing; flattening and `Object` give one object, an empty one
 * when it is missing.
 */
export const Video = ({ address, label, style, onReady, onFailure }: VideoProps) => (
  <video
    aria-label={label}
    controls
    src={localAddress(address)}
    style={Object(StyleSheet.flatten(style))}
    onError={onFailure}
    onLoadedData={onReady}
  />
)
