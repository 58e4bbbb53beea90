import { createContext, type PropsWithChildren, useContext, useState } from 'react'

import type { PermissionName, UserRecord } from '@/api'

import { KelvoraAuthContext } from './KelvoraAuthProvider'
import { NO_ROLE, UserStore, type UserType } from './UserStore'

const UserContext = createContext(new UserStore())

export const useUser = () => useContext(UserContext)

const NO_PERMISSIONS: PermissionName[] = []

interface UserProviderProps {
  existingUser?: UserRecord
  existingUserType?: UserType
  existingPermissions?: PermissionName[]
  existingApplicationId?: number
}

/** The store is made outside, where signing in fills it. */
export const UserProvider = ({
  existingUser,
  existingUserType = NO_ROLE,
  existingPermissions = NO_PERMISSIONS,
  existingApplicationId,
  children,
}: PropsWithChildren<UserProviderProps>) => {
  const { user } = useContext(KelvoraAuthContext).parts
  useState(() => {
    if (!existingUser) return
    const applicationId = existingApplicationId === undefined ? {} : { applicationId: existingApplicationId }
    user.populateUser({ user: existingUser, ...existingUserType, permissions: existingPermissions, ...applicationId })
  })
  return <UserContext value={user}>{children}</UserContext>
}
