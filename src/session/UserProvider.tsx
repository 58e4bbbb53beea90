/*
 * Hands the shared user store to components and can fill it with a user given as props. Filling
 * happens on the first render only, so later changes of those props don't reach the store.
 */
import { type PropsWithChildren, useState } from 'react'

import type { PermissionName, UserRecord } from '@/api'

import { useSessionHolding } from './KelvoraAuthProvider'
import { NO_ROLE, type UserType } from './UserStore'

/** Signing in fills it. */
export const useUser = () => useSessionHolding().parts.user

const NO_PERMISSIONS: PermissionName[] = []

interface UserProviderProps {
  existingUser?: UserRecord
  existingUserType?: UserType
  existingPermissions?: PermissionName[]
  existingApplicationId?: number
}

/** For a user who is known before anybody signs in. */
export const UserProvider = ({
  existingUser,
  existingUserType = NO_ROLE,
  existingPermissions = NO_PERMISSIONS,
  existingApplicationId,
  children,
}: PropsWithChildren<UserProviderProps>) => {
  const user = useUser()
  // The initialiser runs while this component renders, so children find the user at once; an
  // effect would come after their first render.
  useState(() => {
    if (!existingUser) return
    const applicationId = existingApplicationId === undefined ? {} : { applicationId: existingApplicationId }
    user.populateUser({ user: existingUser, ...existingUserType, permissions: existingPermissions, ...applicationId })
  })
  return children
}
