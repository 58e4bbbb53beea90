type Text = string | null | undefined

/** Made for the first list: a start needs none, and it takes the device a while. */
let collator: Intl.Collator | undefined

/** Orders the texts of every list shown: as the device's language does, "Set 9" before "Set 10", missing ones last. */
export function sortStrings(first: Text, second: Text) {
  if (first && second) return (collator ??= new Intl.Collator(undefined, { numeric: true })).compare(first, second)
  return Number(!first) - Number(!second)
}
