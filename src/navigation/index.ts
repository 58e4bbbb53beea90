import { createNavigationContainerRef, StackActions, useNavigation } from '@react-navigation/native'
import type { NativeStackNavigationProp, NativeStackScreenProps } from '@react-navigation/native-stack'
import type { ComponentType } from 'react'

import type { AppRoutes, RouteName } from './routes'

export type * from './routes'
export { unsavedWork } from './unsavedWork'

/** For steps that stand outside every screen: incoming links, push messages. */
export const navigationRef = createNavigationContainerRef<AppRoutes>()

export type AppNavigation = NativeStackNavigationProp<AppRoutes>

/** `navigate` goes back to a route that the stack already holds; `push` always adds one. */
export const useAppNavigation = () => useNavigation<AppNavigation>()

/** Adds a screen to the stack from anywhere. A tab's own navigation has no `push`. */
export const pushRoute = <Name extends RouteName>(navigation: AppNavigation, name: Name, params: AppRoutes[Name]) =>
  navigation.dispatch(StackActions.push(name, params))

export type ScreenProps<Name extends RouteName> = NativeStackScreenProps<AppRoutes, Name>

/** The screens of one group of routes, in the order in which the navigator takes them. */
export type ScreenRegistry<Name extends RouteName> = { readonly [Route in Name]: ComponentType<ScreenProps<Route>> }
