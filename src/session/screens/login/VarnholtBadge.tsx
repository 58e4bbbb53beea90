import type { StyleProp, ViewStyle } from 'react-native'
import Svg, { Path } from 'react-native-svg'

import { AppConfig } from '@/config'

/** Whether the page belongs to the maker's own identity service, which signs people in under its name. */
export const isVarnholtIdAvailable = (address: string) =>
  AppConfig.IDENTITY_SERVICE_HOSTS.some((host) => address.includes(host))

interface VarnholtBadgeProps {
  size?: number
  color?: string
  style?: StyleProp<ViewStyle>
}

export const VarnholtBadge = ({ size = 24, color = '#FFFFFF', style }: VarnholtBadgeProps) => (
  <Svg height={size} style={style} viewBox="0 0 24 24" width={size}>
    <Path
      d="M12 1 21 5v7c0 5-3.8 9.4-9 11-5.2-1.6-9-6-9-11V5ZM7 7l3.8 10h2.4L17 7h-2.6L12 13.8 9.600 7Z"
      fill={color}
      fillRule="evenodd"
    />
  </Svg>
)
