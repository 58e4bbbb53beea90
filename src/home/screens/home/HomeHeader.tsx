/*
 * Draws the top of the home screen in layers: a gradient in the theme's colours, over it the
 * theme's picture if there is one, and in front the names and the logo. The height of the names'
 * block is measured after layout and given to the gradient, which can't size itself. At a kiosk a
 * strip below says that the mode is active.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Image, useWindowDimensions, View } from 'react-native'
import { SafeAreaView, useSafeAreaInsets } from 'react-native-safe-area-context'
import { Defs, RadialGradient, Rect, Stop, Svg } from 'react-native-svg'

import { imageSource } from '@/api'
import { Body, Column, H1, Icon, OfflineStatusBar } from '@/components'
import { useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import { useOffline } from '@/offline'
import { useAccounts, useUser } from '@/session'
import { useTheme } from '@/theme'

/** A status bar that is higher than this stands beside a camera, and leaves room enough below it. */
const PLAIN_STATUS_BAR = 24

/** Whose app this is: the organisation's name, picture and logo, and the user's name. */
export const HomeHeader = observer(() => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { trouble } = useOffline()
  // The rounded lower corners belong to whatever comes last: the header itself, or at a kiosk the
  // strip under it.
  const { isKiosk } = useKioskMode()
  // It is 0 until the first layout, so the gradient has no area at first. As the gradient is
  // positioned absolutely, its new height doesn't change the measured one, and the measuring comes
  // to rest.
  const [height, setHeight] = useState(0)

  return (
    <View>
      <View
        style={applyStyle(`bg-accent-700 overflow-hidden ${isKiosk ? '' : 'rounded-b-2xl'}`)}
        onLayout={(event) => setHeight(event.nativeEvent.layout.height)}
      >
        <DefaultHeader height={height} />
        <ThemedHeader />
        <OfflineStatusBar />
        <SafeAreaView edges={trouble ? [] : ['top']}>
          <Names />
        </SafeAreaView>
      </View>
      {isKiosk && (
        <View style={applyStyle('flex-row items-center justify-center gap-2 px-4 py-2 rounded-b-2xl bg-info-700')}>
          <Icon name="account-group" size={18} />
          <Body style={applyStyle('text-grayscale-50')}>{t('screens.home.kiosk-mode-active')}</Body>
        </View>
      )}
    </View>
  )
})

const Names = observer(() => {
  const { applyStyle, theme } = useTheme()
  // An inset of exactly 24 still counts as plain and gets the larger padding, pt-6. One of 47 gets
  // pt-2, because it already leaves room.
  const { top } = useSafeAreaInsets()
  // There may be no current account, and below no user. The empty objects make the names undefined
  // then, and their lines are left out.
  const { applicationName } = useAccounts().currentAccount ?? {}
  const { firstName, lastName } = useUser().user ?? {}
  return (
    <Column style={applyStyle(`flex-row items-center gap-4 px-4 pb-6 ${top > PLAIN_STATUS_BAR ? 'pt-2' : 'pt-6'}`)}>
      <View style={applyStyle('flex-1 gap-1')}>
        {applicationName ? <Body style={applyStyle('text-grayscale-100')}>{applicationName}</Body> : null}
        {firstName ? (
          <H1 numberOfLines={2} style={applyStyle('text-3xl leading-9')}>
            {[firstName, lastName].filter(Boolean).join(' ')}
          </H1>
        ) : null}
      </View>
      {theme.logo ? (
        <Image aria-hidden resizeMode="contain" source={imageSource(theme.logo)} style={applyStyle('w-20 h-20')} />
      ) : null}
    </Column>
  )
})

/** The theme's colours, from the lower right corner on. */
const DefaultHeader = observer(({ height }: { height: number }) => {
  const { applyStyle, getColor } = useTheme()
  // The gradient's centre and radius are in the same units as the rectangle. With a width of 400
  // and a height of 200 it starts at 400, 200, has its second colour 100 away from there and its
  // last one 400 away, at the lower left corner. The upper left corner is farther off, about 447,
  // and keeps the last colour.
  const { width } = useWindowDimensions()
  return (
    <Svg aria-hidden height={height} style={applyStyle('absolute top-0 left-0')} width={width}>
      <Defs>
        <RadialGradient cx={width} cy={height} gradientUnits="userSpaceOnUse" id="home-header" r={width}>
          <Stop offset={0} stopColor={getColor('bg-brand-500')} />
          <Stop offset={0.25} stopColor={getColor('bg-brand-700')} />
          <Stop offset={0.65} stopColor={getColor('bg-brand-900')} />
          <Stop offset={1} stopColor={getColor('bg-accent-900')} />
        </RadialGradient>
      </Defs>
      <Rect fill="url(#home-header)" height={height} width={width} />
    </Svg>
  )
})

const ThemedHeader = observer(() => {
  const { applyStyle, theme } = useTheme()
  // Without a picture the gradient behind stays visible. With one, the half-transparent layer over
  // it tones it down behind the names.
  if (!theme.headerBackgroundImage) return null
  return (
    <View aria-hidden style={applyStyle('absolute inset-0')}>
      <Image
        resizeMode="cover"
        source={imageSource(theme.headerBackgroundImage)}
        style={applyStyle('absolute w-full h-full')}
      />
      <View style={applyStyle('absolute inset-0 bg-accent-800/50')} />
    </View>
  )
})
