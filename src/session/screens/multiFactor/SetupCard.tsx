import type { PropsWithChildren } from 'react'
import { View } from 'react-native'

import { Body, H3 } from '@/components'
import { styled } from '@/theme'

const Card = styled(View, 'p-4 mb-4 gap-3 rounded-md bg-accent-800')

/** One of the things to do in or about another app. */
export const SetupCard = ({
  title,
  description,
  children,
}: PropsWithChildren<{ title: string; description: string }>) => (
  <Card>
    <H3>{title}</H3>
    <Body>{description}</Body>
    {children}
  </Card>
)
