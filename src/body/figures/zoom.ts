/** How a drawing is shown: `scale` times as large, its middle moved by `x` and `y` points. */
export type Zoom = { scale: number; x: number; y: number }

export interface Size {
  width: number
  height: number
}

const MOST = 2.5
const STEP = 0.75

export const WHOLE: Zoom = { scale: 1, x: 0, y: 0 }

const between = (least: number, value: number, most: number) => {
  'worklet'
  return Math.max(least, Math.min(most, value))
}

/** The drawing can be moved until its border stands at that of its frame, and stays in the middle where it's smaller. */
export const moveTo = ({ scale, x, y }: Zoom, drawing: Size, frame: Size): Zoom => {
  'worklet'
  const room = (of: number, within: number) => Math.max(0, (of * scale - within) / 2)
  const [aside, up] = [room(drawing.width, frame.width), room(drawing.height, frame.height)]
  return { scale, x: between(-aside, x, aside), y: between(-up, y, up) }
}

/** What is under the fingers stays there. `x` and `y` are theirs, from the middle of the frame. */
export const zoomTo = (zoom: Zoom, wanted: number, { x, y }: { x: number; y: number }): Zoom => {
  'worklet'
  const scale = between(1, wanted, MOST)
  const change = scale / zoom.scale
  return { scale, x: x - (x - zoom.x) * change, y: y - (y - zoom.y) * change }
}

/** A double tap comes closer, and from the closest goes back to the whole. */
export const nextStep = (scale: number) => (scale < MOST ? scale + STEP : 1)
