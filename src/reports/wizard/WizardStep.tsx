/*
 * Lays out one screen of the report wizard: a header to go back or close, a scrolling body for the
 * children, a row of dots and a bar with the buttons. It holds no state of its own: the caller
 * passes the step and the state of the next button, and moves on in `onNext`. Both ways back share
 * one handler, while closing leads to the report list from whichever step.
 */
import type { PropsWithChildren, ReactNode } from 'react'
import { View } from 'react-native'
import { SafeAreaView } from 'react-native-safe-area-context'

import { Button, Column, Icon, KeyboardAwareScrollView, ScreenContainer } from '@/components'
import { useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { useTheme } from '@/theme'

/**
 * The values count as well as the length: a dot is light when its value equals the active step.
 */
const STEPS = [1, 2, 3]

interface WizardStepProps {
  /**
   * Counted from 1. At 1 the lower back button is left out, while the header keeps its own.
   */
  step: number
  /** In place of going back one screen. */
  onBack?: () => void
  nextText: string
  isNextDisabled: boolean
  onNext: () => void
  /** What covers the screen when it opens. */
  sheets?: ReactNode
}

/** One step towards a new report, with the way to the next and the way out. */
export const WizardStep = ({
  step,
  onBack,
  nextText,
  isNextDisabled,
  onNext,
  sheets,
  children,
}: PropsWithChildren<WizardStepProps>) => {
  const { applyStyle, getColor } = useTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  // With `onBack` given, the navigator isn't asked to go back, so the handler has to do that
  // itself if it is wanted.
  const goBack = onBack ?? (() => navigation.goBack())
  // The left half stays when its button is missing, so the next button doesn't widen or move
  // between steps. The sheets come after the container and so are drawn over it.
  return (
    <>
      <ScreenContainer
        showBackButton
        headerRight={
          <Icon
            accessibilityLabel={t('screens.home.close')}
            color={getColor('text-grayscale-100')}
            name="close"
            onPress={() => navigation.navigate('Tabs', { screen: 'ReportList' })}
          />
        }
        screenName={t('screens.create-report.title')}
        onPressBack={goBack}
      >
        <KeyboardAwareScrollView bottomOffset={24} keyboardShouldPersistTaps="handled" style={applyStyle('flex-1')}>
          <Column style={applyStyle('gap-4 p-4')}>{children}</Column>
        </KeyboardAwareScrollView>
        <CarouselIndicator activeIndex={step} count={STEPS.length} />
        <SafeAreaView edges={['bottom']}>
          <Column style={applyStyle('flex-row gap-3 p-4')}>
            <View style={applyStyle('flex-1')}>
              {step > 1 && (
                <Button type="secondary" onPress={goBack}>
                  {t('screens.create-report.back')}
                </Button>
              )}
            </View>
            <View style={applyStyle('flex-1')}>
              <Button disabled={isNextDisabled} onPress={onNext}>
                {nextText}
              </Button>
            </View>
          </Column>
        </SafeAreaView>
      </ScreenContainer>
      {sheets}
    </>
  )
}

/** A dot for each step, the present one light. */
const CarouselIndicator = ({ count, activeIndex }: { count: number; activeIndex: number }) => {
  // At step 2 of 3 the middle dot is light, and a screen reader gets "2 / 3" for the whole row, as
  // `accessible` makes it one element.
  const { applyStyle, getColor } = useTheme()
  return (
    <View
      accessible
      aria-label={`${activeIndex} / ${count}`}
      role="img"
      style={applyStyle('flex-row justify-center gap-2 py-2')}
    >
      {STEPS.slice(0, count).map((step) => (
        <Icon
          key={step}
          color={getColor(step === activeIndex ? 'text-grayscale-100' : 'text-grayscale-600')}
          name="circle"
          size={12}
        />
      ))}
    </View>
  )
}
