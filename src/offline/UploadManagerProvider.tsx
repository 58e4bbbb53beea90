import type { PropsWithChildren } from 'react'

/** The queue of files on their way to the server. Still to be built. */
export const UploadManagerProvider = ({ children }: PropsWithChildren) => children
