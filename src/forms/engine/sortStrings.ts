type Text = string | null | undefined

/** Made for the first list: a start needs none, and it takes the device a while. */
let collator: Intl.Collator | undefined

/** Orders the texts of every list shown: as the device's language does, missing ones last. */
export function sortStrings(first: Text, second: Text) {
  if (first && second) return (collator ??= new Intl.Collator()).compare(first, second)
  return Number(!first) - Number(!second)
}
