/*
 * Shows list items with a title alone, with icons, with long titles and with a text button on the
 * right. The two long-text stories use the same icon and the same lorem(175) title, so
 * numberOfLines is the one difference between them.
 */
import { SimpleListItem } from '@/components'

import { lorem } from '../lorem'

export default { title: 'Simple List Item', component: SimpleListItem, args: {} }

export const Basic = () => <SimpleListItem title="Basic item" />

export const Complex = () => (
  <SimpleListItem
    leftIconName="format-list-checkbox"
    rightIconName="check"
    title="Complex item"
    onPress={() => console.log('Click')}
  />
)

export const LongText = () => <SimpleListItem leftIconName="bookshelf" title={lorem(175)} />
export const LongTextLimited = () => <SimpleListItem leftIconName="bookshelf" numberOfLines={2} title={lorem(175)} />

export const RightButton = () => (
  <SimpleListItem
    rightButtonText="Press me"
    title="Custom right icon"
    onRightButtonPress={() => console.log('Click')}
  />
)
