import { createNavigationContainerRef, StackActions } from '@react-navigation/native'
import type { NativeStackScreenProps } from '@react-navigation/native-stack'
import type { ComponentType } from 'react'

import type { AppRoutes, RouteName } from './routes'
import type { AppNavigation } from './useAppNavigation'

export type * from './routes'
export { unsavedWork } from './unsavedWork'
export { type AppNavigation, useAppNavigation } from './useAppNavigation'
export { useExitQuestion } from './useExitQuestion'

/** For steps that stand outside every screen: incoming links, push messages. */
export const navigationRef = createNavigationContainerRef<AppRoutes>()

/** Adds a screen to the stack from anywhere. A tab's own navigation has no `push`. */
export const pushRoute = <Name extends RouteName>(navigation: AppNavigation, name: Name, params: AppRoutes[Name]) =>
  navigation.dispatch(StackActions.push(name, params))

export type ScreenProps<Name extends RouteName> = NativeStackScreenProps<AppRoutes, Name>

/**
 * The screens of all routes. Each stands in a function, which is called when the route first opens: only then is the
 * screen's file loaded, and what it imports.
 */
export type AllScreens = { readonly [Name in RouteName]: () => ComponentType<ScreenProps<Name>> }

/** Those of one group of routes. */
export type ScreenRegistry = Partial<AllScreens>
