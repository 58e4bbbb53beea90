import type { ComponentProps } from 'react'

import { Avatar } from '@/components'

import type { ListedPerson } from '../../AthleteSelection'

type PictureProps = Omit<ComponentProps<typeof Avatar>, 'avatarId' | 'avatarUrl'> & { person: ListedPerson }

/** The picture of somebody in a list, whose rows are drawn again for others. */
export const Picture = ({ person: { id, avatarId, avatarUrl }, ...avatar }: PictureProps) => (
  <Avatar
    key={id}
    {...avatar}
    avatarId={avatarId}
    avatarUrl={typeof avatarUrl === 'string' && avatarId !== -1 ? avatarUrl : undefined}
  />
)
