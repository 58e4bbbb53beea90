/*
 * Shows a close button beside a centred title and an optional subtitle, and leaves it to the
 * caller what closing means.
 */
import { memo, type Ref } from 'react'
import { type HostInstance, Platform, type StyleProp, type TextStyle, View } from 'react-native'

import { styled, useTheme } from '@/theme'

import { CloseButton } from '../CloseButton'
import { H4, Subtitle } from '../texts'

interface ModalHeaderProps {
  title?: string | undefined
  /** What screen readers are told in its place, when they go there. A browser's hear it as the name of the dialog. */
  spokenTitle?: string | undefined
  /**
   * Lets the sheet send a screen reader to the title when it opens.
   */
  titleRef?: Ref<HostInstance> | undefined
  titleStyle?: StyleProp<TextStyle>
  /**
   * An empty one is left out like a missing one.
   */
  subtitle?: string | undefined
  onDismiss: () => void
}

const Row = styled(View, 'flex-row items-center')
/**
 * The right margin equals the button's width on the left, which centres the titles in the whole
 * row.
 */
const Titles = styled(View, 'flex-1 items-center py-3 mr-14')

/**
 * On phones the heading gets a label only if `spokenTitle` differs: with "Date" for both, the
 * shown text is enough.
 */
export const ModalHeader = memo(
  ({ title, spokenTitle, titleRef, titleStyle, subtitle, onDismiss }: ModalHeaderProps) => {
    const { applyStyle } = useTheme()
    return (
      <Row>
        <CloseButton onPress={onDismiss} style={applyStyle('w-14 h-14 items-center justify-center')} />
        <Titles>
          <H4
            ref={titleRef}
            aria-label={Platform.OS === 'web' || spokenTitle === title ? undefined : spokenTitle}
            role="heading"
            style={[applyStyle('text-center'), titleStyle]}
          >
            {title}
          </H4>
          {subtitle ? <Subtitle style={applyStyle('text-center')}>{subtitle}</Subtitle> : null}
        </Titles>
      </Row>
    )
  },
)
