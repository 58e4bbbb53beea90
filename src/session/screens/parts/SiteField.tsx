/*
 * Draws the site part of a sign-in screen: an editable address while `site` has no name, and the
 * read-only name once it has one. Typing goes straight into `site`, which is observed, so its
 * changes draw the field anew. The screen itself decides what leaving the field or going on sets
 * off.
 */
import { observer } from 'mobx-react-lite'

import { Button, LabeledInput, TextArea } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import type { SiteChoice } from './SiteChoice'

interface SiteFieldProps {
  site: SiteChoice
  /** Whose texts it takes. */
  screen: 'login' | 'forget'
  isLocked?: boolean
  /** The address is complete, as far as the user is concerned. */
  onLeave: () => void
  /** Leads to the next field. */
  onNext: () => void
}

/** The input for a site's address, or the name of the site once it is known. */
export const SiteField = observer(({ site, screen, isLocked = false, onLeave, onNext }: SiteFieldProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { address, name, shownProblem, shownFailure } = site
  // A problem with the address comes before a failed request. For 'login' and 'url-required-error'
  // the key is 'screens.login.url-required-error'.
  const error = shownProblem ? t(`screens.${screen}.${shownProblem}`) : shownFailure
  const lockedStyle = isLocked && applyStyle('opacity-50')
  // This empties the name too, so the pencil on a named site leads back to the empty address
  // input, without an error.
  const clear = () => site.setAddress('')

  // The button depends on `shownFailure` alone: an invalid address offers no second try.
  return (
    <>
      <LabeledInput error={error} label={t(`screens.${screen}.site-url`)}>
        {name ? (
          <TextArea
            pointerEvents={isLocked ? 'none' : undefined}
            readOnly
            rightIcon={isLocked ? undefined : 'pencil'}
            rightIconOnPress={clear}
            style={lockedStyle}
            testID="site-name-field"
            value={name}
          />
        ) : (
          <TextArea
            keyboardType="url"
            leftPrefix="https://"
            onBlur={onLeave}
            onChangeText={site.setAddress}
            onSubmitEditing={onNext}
            readOnly={isLocked}
            returnKeyType="next"
            rightIcon={address && !isLocked ? 'close-circle' : undefined}
            rightIconOnPress={clear}
            style={lockedStyle}
            submitBehavior="submit"
            testID="url-field"
            value={address}
          />
        )}
      </LabeledInput>
      {shownFailure !== '' && (
        <Button type="text" onPress={onLeave}>
          {t('errors.try-again')}
        </Button>
      )}
    </>
  )
})
