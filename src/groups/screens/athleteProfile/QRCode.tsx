import { encodeQR } from 'qr'
import { View } from 'react-native'
import Svg, { Path } from 'react-native-svg'

interface QRCodeProps {
  text: string
  /** What it is for, for those who can't see it. */
  'aria-label': string
}

/** Modules around the code that stay light: without them, cameras don't find it. */
const BORDER = 2

/** As wide as the place for it. Black on white in every theme, as cameras expect it. */
export const QRCode = ({ text, 'aria-label': label }: QRCodeProps) => {
  const rows = encodeQR(text, 'raw', { border: BORDER, ecc: 'medium' })
  const squares = rows.flatMap((row, y) => row.map((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : '')))
  return (
    <View accessible aria-label={label} role="img" style={{ height: '100%', width: '100%' }}>
      <Svg height="100%" viewBox={`0 0 ${rows.length} ${rows.length}`} width="100%">
        <Path d={`M0 0h${rows.length}v${rows.length}h-${rows.length}z`} fill="#ffffff" />
        <Path d={squares.join('')} fill="#000000" />
      </Svg>
    </View>
  )
}
