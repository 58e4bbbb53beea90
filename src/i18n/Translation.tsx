import { reaction } from 'mobx'
import {
  cloneElement,
  createContext,
  type PropsWithChildren,
  type ReactElement,
  useCallback,
  useContext,
  useSyncExternalStore,
} from 'react'

import { i18n } from './appI18n'
import type { TranslationKey } from './catalogues'
import type { I18n } from './I18n'

const I18nContext = createContext(i18n)

/** Gives everything inside it the texts of another instance, as those of an open form. */
export const TranslationProvider = ({ instance, children }: PropsWithChildren<{ instance: I18n }>) => (
  <I18nContext value={instance}>{children}</I18nContext>
)

export const useTranslation = () => {
  const instance = useContext(I18nContext)
  const subscribe = useCallback((onChange: () => void) => reaction(() => instance.t, onChange), [instance])
  const t = useSyncExternalStore(
    subscribe,
    () => instance.t,
    () => instance.t,
  )
  return { t }
}

interface TransProps {
  i18nKey: TranslationKey
  /** The element to draw each tagged span in, by the tag's name. */
  components: Readonly<Record<string, ReactElement<PropsWithChildren>>>
}

/** Splitting by it gives plain text, tag and span in turn. */
const TAGGED_SPAN = /<(\w+)>(.*?)<\/\1>/s

/** A text with spans that are drawn by elements of their own: "I accept the <linkText>terms</linkText>". */
export const Trans = ({ i18nKey, components }: TransProps) => {
  const { t } = useTranslation()
  const pieces = t(i18nKey).split(TAGGED_SPAN)
  return pieces.map((piece, index) => {
    if (index % 3 === 1) return null
    const element = index % 3 === 2 ? components[pieces[index - 1] ?? ''] : undefined
    return element ? cloneElement(element, { key: piece }, piece) : piece
  })
}
