/**
 * Source text for filler of a chosen length. The cut is made by character, so it can fall inside a
 * word: lorem(8) gives "Lorem ip". A length past the end gives the whole text and no error.
 */
const WORDS =
  'Lorem ipsum dolor sit amet, consectetur adipiscing elit, sed do eiusmod. Tempor incididunt ut labore et dolore ' +
  'magna aliqua, enim ad minim veniam. Quis nostrud exercitation ullamco laboris nisi ut aliquip ex ea commodo ' +
  'consequat, duis aute irure dolor in reprehenderit. In voluptate velit esse cillum dolore eu fugiat nulla pariatur, ' +
  'excepteur sint occaecat cupidatat non proident. Sunt in culpa qui officia deserunt mollit anim id est laborum, ' +
  'sed ut perspiciatis unde omnis iste natus error. Sit voluptatem accusantium doloremque laudantium, totam rem ' +
  'aperiam eaque ipsa quae ab illo inventore veritatis et quasi architecto beatae vitae dicta sunt explicabo.'

/** Text that only takes up room, of the given length. */
export const lorem = (length: number) => WORDS.slice(0, length)
