import { IUserService } from '@/api'

/** Asks the server. A request that fails says nothing about the session. */
export const hasSessionEnded = () =>
  IUserService.isLoggedIn().then(
    (answer) => !answer,
    () => false,
  )
