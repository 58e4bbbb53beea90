/*
 * Turns each stored injury into a section of a list, with its place and diagnosis in the header
 * and the remaining details in the body. The texts are worked out once per injury and handed down,
 * so header and details agree. The list holds no injuries of its own: a removal only calls
 * `onRemove`, and the caller has to pass a new list.
 */
import { View } from 'react-native'

import { AnimatedSectionList, Body, Dialog, firstPress, Label, type Section } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { getTranslatedOSICSValue } from './injuryTexts'
import { MEDICAL_BODY_AREA, type StoredInjury } from './injuryValue'

/**
 * `onRemove` gets the very object that came in through `injuries`, not a copy, so a caller can
 * find it again by identity.
 */
interface InjurySummaryProps {
  injuries: readonly StoredInjury[]
  formItemType: string | undefined
  /** Without it nothing can be removed. */
  onRemove?: ((injury: StoredInjury) => void) | undefined
}

/** Each injury by its place and diagnosis; a press shows the rest. */
export const InjurySummary = ({ injuries, formItemType, onRemove }: InjurySummaryProps) => {
  const { t } = useTranslation()
  // Ids count from 1, and `initialSectionsClosed` below builds the same numbers; both must change
  // together, or sections would not start closed.
  const sections = injuries.map((injury, index): Section => {
    const texts = getTranslatedOSICSValue(injury, formItemType, t)
    return {
      id: index + 1,
      data: [injury],
      title: <Dialog numberOfLines={2}>{texts.fullBodyArea}</Dialog>,
      subtitle: <Body numberOfLines={2}>{texts.diagnosis}</Body>,
      sectionToggleEnabled: true,
      renderSection: () => <RenderSummaryListItem injury={injury} texts={texts} />,
      ...(onRemove && {
        renderIcon: 'close',
        renderIconLabel: t('form.body-area.remove', { area: `${texts.fullBodyArea}, ${texts.diagnosis}` }),
        renderIconOnPress: firstPress(() => onRemove(injury)),
      }),
    }
  })
  return (
    <AnimatedSectionList
      disableReset
      sectionSeparator
      initialSectionsClosed={injuries.map((_, index) => index + 1)}
      scrollEnabled={false}
      sections={sections}
      stickySectionHeadersEnabled={false}
    />
  )
}

interface RenderSummaryListItemProps {
  injury: StoredInjury
  texts: ReturnType<typeof getTranslatedOSICSValue>
}

const RenderSummaryListItem = ({ injury, texts }: RenderSummaryListItemProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // Picks the wording: the same code is labelled by `illness-code` for the medical body area and
  // by `injury-code` for others. Side and aspect have one label for both.
  const kind = injury.bodyArea === MEDICAL_BODY_AREA ? 'illness' : 'injury'
  // Rows appear in this order, two to a line, and one without a text is left out. The label is
  // also the React key, so no two labels may read the same.
  const rows = [
    [t(`form.osics.summary.${kind}-area`), texts.region],
    [t(`form.osics.summary.${kind}-code`), injury.code],
    [t('form.osics.summary.injury-side'), texts.leftRightText],
    [t('form.osics.summary.injury-aspect'), texts.frontBackText],
    [t(`form.osics.summary.${kind}-diagnosis`), texts.diagnosis],
  ]
  return (
    <View style={applyStyle('flex-row flex-wrap px-4 pb-2')}>
      {rows.map(
        ([label, text]) =>
          text && (
            <View key={label} style={applyStyle('w-1/2 py-2 pr-2')}>
              <Label>{label}</Label>
              <Body>{text}</Body>
            </View>
          ),
      )}
    </View>
  )
}
