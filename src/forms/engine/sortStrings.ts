type Text = string | null | undefined

const { compare } = new Intl.Collator()

/** Orders the texts of every list shown: as the device's language does, missing ones last. */
export function sortStrings(first: Text, second: Text) {
  if (first && second) return compare(first, second)
  return Number(!first) - Number(!second)
}
