/*
 * Draws a horizontal line, one pixel high, across the full width.
 */
import { View } from 'react-native'

import { styled } from '@/theme'

export const Divider = styled(View, 'w-full h-[1px] bg-accent-600')
