import { observer } from 'mobx-react-lite'

import { FieldErrorText, Label, TextArea } from '@/components'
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
}

/** The input for a site's address, or the name of the site once it is known. */
export const SiteField = observer(({ site, screen, isLocked = false, onLeave }: SiteFieldProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { address, name, shownProblem, shownFailure } = site
  const error = shownProblem ? t(`screens.${screen}.${shownProblem}`) : shownFailure
  const label = t(`screens.${screen}.site-url`)
  const lockedStyle = isLocked && applyStyle('opacity-50')
  const clear = () => site.setAddress('')

  return (
    <>
      <Label style={applyStyle('mb-1')}>{label}</Label>
      {name ? (
        <TextArea
          aria-label={label}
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
          aria-label={label}
          hasError={Boolean(error)}
          keyboardType="url"
          leftPrefix="https://"
          onBlur={onLeave}
          onChangeText={site.setAddress}
          readOnly={isLocked}
          rightIcon={address && !isLocked ? 'close-circle' : undefined}
          rightIconOnPress={clear}
          style={lockedStyle}
          testID="url-field"
          value={address}
        />
      )}
      <FieldErrorText error={error} />
    </>
  )
})
