/**
 * For letters that stay as they are when the user wants large texts: icons, and what phones are told so by other means. A
 * browser would make them larger, too.
 */
export const keepsSize: object = { textSizeAdjust: 'none' }
