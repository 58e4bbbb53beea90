/*
 * Shows one icon in two colours; the size comes from the args, the name and colour from each
 * story.
 */
import type { ComponentProps } from 'react'

import { Icon } from '@/components'

type IconProps = ComponentProps<typeof Icon>

export default { title: 'Icon', component: Icon, args: { size: 72 } }

export const OrangeRocket = (args: IconProps) => <Icon {...args} color="orange" name="rocket" />
export const PurpleRocket = (args: IconProps) => <Icon {...args} color="purple" name="rocket" />
