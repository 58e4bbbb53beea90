/** For what is pressed while somebody types: a browser would take the focus from the input before anything hears of the press. */
export const keepsFocus: object = { onMouseDown: (event: Event) => event.preventDefault() }
