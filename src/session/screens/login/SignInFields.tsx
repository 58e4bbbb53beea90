/*
 * Draws the sign-in form: site, user name, password, two checkboxes and the buttons for each way
 * in. The values live in the form object and the attempts in signIn; this code reads the one and
 * calls the other, and its observer components render again when the fields they read change.
 * Leaving the site or user name asks the server about it, and the answers decide which provider
 * buttons appear and whether the password field and its button stay.
 */
import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { type TextInputInstance, View } from 'react-native'

import {
  Alert,
  Button,
  CheckboxMark,
  Divider,
  FieldErrorText,
  Label,
  LabeledInput,
  PasswordInput,
  TextArea,
  TextLink,
  Touchable,
  useReturn,
} from '@/components'
import { Trans, useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { useOffline } from '@/offline'
import { useTheme } from '@/theme'

import { useHelpLinks } from '../../useHelpLinks'
import { openPage } from '../parts/openPage'
import { SiteField } from '../parts/SiteField'
import type { SignInForm } from './SignInForm'
import type { useSignIn } from './useSignIn'
import { isVarnholtIdAvailable, VarnholtBadge } from './VarnholtBadge'

interface SignInFieldsProps {
  form: SignInForm
  /**
   * Taken from the hook's own return type, so the two can't drift apart.
   */
  signIn: ReturnType<typeof useSignIn>
  /** A former app has named site and user. */
  isMigrating: boolean
  /** Nobody else can sign in here. */
  isLocked?: boolean | undefined
  /** The fields stand here again, as nobody was signed in. */
  hasFailed: boolean
}

interface CheckboxProps {
  isChecked: boolean
  /**
   * Called by a press on the box and by one on the label, so both do the same.
   */
  onToggle: () => void
  label: string
  hasError?: boolean
}

/** The label stands beside the box, not in it, so that a link within it can be pressed on its own. */
const Checkbox = ({ isChecked, onToggle, label, hasError, children }: React.PropsWithChildren<CheckboxProps>) => {
  const { applyStyle } = useTheme()
  return (
    <View style={applyStyle('flex-row items-center mt-4')}>
      <Touchable
        aria-checked={isChecked}
        aria-label={label}
        hitSlop={applyStyle('inset-3')}
        role="checkbox"
        onPress={onToggle}
      >
        <CheckboxMark checked={isChecked} hasError={hasError} />
      </Touchable>
      <Label style={applyStyle('flex-1 ml-2')} onPress={onToggle}>
        {children}
      </Label>
    </View>
  )
}

/**
 * An observer of its own, so that a provider found late renders these buttons without the whole
 * form.
 */
const Providers = observer(({ form, signIn }: Pick<SignInFieldsProps, 'form' | 'signIn'>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { mustUseProvider, oAuth, singleSignOn } = form
  // The address arrives in a later request than the provider itself. Until then it counts as empty
  // here, so the button can change its look once the address is known.
  const isVarnholtId = isVarnholtIdAvailable(oAuth?.address ?? '')
  // Without the password button, the provider's button becomes the main one.
  const type = mustUseProvider ? 'default' : 'secondary'
  const signInWith = (name: string) => {
    const text = t('screens.login.login-sso', { providerName: name || t('screens.login.default-sso-provider') })
    // Most languages have one text for every provider.
    const isAlone = !(singleSignOn && oAuth) || isVarnholtId
    // The name is added just when two similar buttons could be confused. If both providers get the
    // text "Sign in with SSO" and are named A and B, the buttons read "Sign in with SSO (A)" and
    // "Sign in with SSO (B)". An empty name is included in every text, so no empty brackets
    // appear.
    return isAlone || text.includes(name) ? text : `${text} (${name})`
  }

  return (
    <>
      {singleSignOn && (
        <Button style={applyStyle('mt-3')} type={type} onPress={signIn.openSingleSignOn}>
          {signInWith(singleSignOn.name)}
        </Button>
      )}
      {oAuth && !isVarnholtId && (
        <Button style={applyStyle('mt-3')} type={type} onPress={signIn.openOAuth}>
          {signInWith(oAuth.name)}
        </Button>
      )}
      {isVarnholtId && (
        <>
          <View style={applyStyle('flex-row items-center gap-3 my-4')}>
            <Divider style={applyStyle('flex-1')} />
            <Label>{t('screens.login.or')}</Label>
            <Divider style={applyStyle('flex-1')} />
          </View>
          <Button type="secondary" onPress={signIn.openOAuth}>
            <VarnholtBadge size={20} style={applyStyle('mr-2')} />
            <Label>{t('screens.login.sign-in-with-varnholt')}</Label>
          </Button>
        </>
      )}
    </>
  )
})

export const SignInFields = observer((props: SignInFieldsProps) => {
  // Without an explicit isLocked, a migration locks site and user name, as they came from the
  // former app. Passing false keeps them open even then. The password can be typed in either case.
  const { form, signIn, isMigrating, isLocked = isMigrating, hasFailed } = props
  const { applyStyle } = useTheme()
  const { isOnline } = useOffline()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { termsConditions } = useHelpLinks()
  const usernameInput = useRef<TextInputInstance>(null)
  // Return leads from site to user name to password, and there submits. While only a provider
  // counts, the password field isn't mounted, so this ref is null and the step does nothing.
  const passwordInput = useRef<TextInputInstance>(null)
  const places = useReturn(hasFailed)
  const { agreesToTerms, mustUseProvider, password, refusal, rememberMe, site, username } = form

  // Both errors wait until the field was touched, and stay away when the site has a provider,
  // since the fields may not be needed then.
  const usernameError = form.isMissing('username') ? t('screens.login.username-required-error') : ''
  // A refusal goes before the hint about an empty field. Typing in the user name or password
  // clears it, so it never outlasts the input it was about.
  const passwordError = refusal || (form.isMissing('password') ? t('screens.login.password-required-error') : '')
  // Appears once the box was toggled or a provider sign-in asked for it: ticking and unticking
  // shows it, while a box nobody has touched stays quiet.
  const termsError = form.isMissing('terms') ? t('screens.login.terms-required-error') : ''
  const termsText = t('screens.login.terms-consent').replaceAll(/<\/?\w+>/g, '')

  // Touching comes first and needs no network, so a problem with the address can show offline too.
  // The request isn't awaited; its result reaches the screen through the form's observable fields.
  const leaveSite = () => {
    site.touch()
    if (isOnline) void form.askSite()
  }
  // The answer can set mustUseProvider, which takes the password field and its button away. It is
  // tied to site and user name together, so changing either brings them back.
  const leaveUsername = () => {
    form.touch('username')
    if (isOnline) void form.askLoginType()
  }

  // Offline the sign-in buttons stay and a warning joins them, while the way to a forgotten
  // password goes. A migration hides that too, and offers to cancel instead.
  return (
    <View>
      <SiteField
        isLocked={isLocked}
        screen="login"
        site={site}
        onLeave={leaveSite}
        onNext={() => usernameInput.current?.focus()}
      />

      <LabeledInput error={usernameError} label={t('screens.login.username')} style={applyStyle('mt-4')}>
        <TextArea
          autoComplete="username"
          inputRef={usernameInput}
          pointerEvents={isLocked ? 'none' : undefined}
          readOnly={isLocked}
          returnKeyType="next"
          rightIcon={username && !isLocked ? 'close-circle' : undefined}
          rightIconOnPress={() => form.setUsername('')}
          style={isLocked && applyStyle('opacity-50')}
          submitBehavior="submit"
          testID="username-field"
          textContentType="username"
          value={username}
          onBlur={leaveUsername}
          onChangeText={form.setUsername}
          onSubmitEditing={() => passwordInput.current?.focus()}
        />
      </LabeledInput>

      {!mustUseProvider && (
        <LabeledInput
          error={passwordError}
          label={t('screens.login.password')}
          places={places}
          style={applyStyle('mt-4')}
        >
          <PasswordInput
            autoComplete="current-password"
            inputRef={passwordInput}
            returnKeyType="go"
            testID="password-field"
            textContentType="password"
            value={password}
            onBlur={() => form.touch('password')}
            onChangeText={form.setPassword}
            onSubmitEditing={signIn.submit}
          />
        </LabeledInput>
      )}

      <Checkbox isChecked={rememberMe} label={t('screens.login.remember-me')} onToggle={form.toggleRememberMe}>
        {t('screens.login.remember-me')}
      </Checkbox>
      <Checkbox hasError={termsError !== ''} isChecked={agreesToTerms} label={termsText} onToggle={form.toggleTerms}>
        <Trans
          components={{
            linkText: <TextLink style={applyStyle('underline')} onPress={() => openPage(termsConditions)} />,
          }}
          i18nKey="screens.login.terms-consent"
        />
      </Checkbox>
      <FieldErrorText error={termsError} />

      <View style={applyStyle('mt-6')}>
        {!mustUseProvider && (
          <Button disabled={!form.isReadyForPassword} testID="submit-button" onPress={signIn.submit}>
            {t('screens.login.sign-in')}
          </Button>
        )}
        <Providers form={form} signIn={signIn} />
        {!isOnline && (
          <Alert
            style={applyStyle('mt-4')}
            subtitle={t('screens.login.offline-login')}
            title={t('screens.create-report.no-internet')}
            type="warning"
          />
        )}
        {isMigrating && (
          <Button type="text" onPress={signIn.cancelMigration}>
            {t('screens.login.cancel-migration')}
          </Button>
        )}
        {isOnline && !isMigrating && (
          <Button type="text" onPress={() => navigation.push('ForgotPassword', { url: site.address })}>
            {t('screens.login.forgot-password')}
          </Button>
        )}
      </View>
    </View>
  )
})
