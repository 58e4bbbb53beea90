import { type PropsWithChildren, useEffect, useEffectEvent } from 'react'

import type { AppTheme } from '@/config'
import { useTheme } from '@/theme'

import { useSessionHolding } from './KelvoraAuthProvider'
import { followConnection, followSignIn, followSiteClock, tellTimeZone } from './sessionEffects'

/** Keeps what belongs to a sign-in in step with it: the account's store, the site's colours, the connection. */
export const NativeAuthWrapper = ({ children }: PropsWithChildren) => {
  const { auth, parts } = useSessionHolding()
  const { setTheme, setDefaultTheme } = useTheme()
  const applyTheme = useEffectEvent((theme?: AppTheme) => (theme ? setTheme(theme) : setDefaultTheme()))
  useEffect(() => followSignIn(parts, (theme) => applyTheme(theme)), [parts])
  useEffect(() => followConnection(parts, auth), [auth, parts])
  useEffect(() => followSiteClock(parts), [parts])
  useEffect(() => tellTimeZone(parts), [parts])
  return children
}
