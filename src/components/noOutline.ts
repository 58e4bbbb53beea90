/** For inputs that show the focus by their border. A browser draws an outline of its own style whatever its width. */
export const noOutline = { outlineStyle: 'solid', outlineWidth: 0 } as const
