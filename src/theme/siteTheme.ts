import {
  type ApplicationDetails,
  IApplicationService,
  isSilence,
  kelvoraAPI,
  makeClientTimeString,
  performKelvoraRequest,
  readText,
} from '@/api'
import { AppConfig, type AppTheme } from '@/config'

const firstColor = (value: unknown) => (typeof value === 'string' ? value.match(/#[\da-f]{6}/i)?.[0] : undefined)

const fetchColors = async () => {
  try {
    const path = '/api/v2/theme/get/mobile'
    const reply = await performKelvoraRequest<Partial<AppTheme> | null>(null, 'GET', path, { app: kelvoraAPI.site })
    if (!firstColor(reply?.background) || !firstColor(reply?.brand)) return {}
    // Colours may come with an opacity, which the app has no use for.
    const colors = Object.entries(reply ?? {}).map(([field, value]) => [field, firstColor(value) ?? value])
    return {
      ...Object.fromEntries(colors),
      headerBackgroundImage: `${kelvoraAPI.kelvoraAPIUrl}/background`,
      logo: readText(reply?.logo) ?? '',
    }
  } catch (error) {
    // On a bad line nobody can tell, and the colours of the time before hold.
    if (isSilence(error)) throw error
    // Many sites have no theme of their own.
    return {}
  }
}

const describe = () =>
  IApplicationService.getApplicationDescriptionMobile(makeClientTimeString(), kelvoraAPI.site, true)

/**
 * The connected site's colours and logo. It applies nothing, and fails when the site is silent or can't be described.
 * Whoever knows its description already spares a question.
 */
export const fetchThemeFromKelvora = async (known?: ApplicationDetails | null): Promise<AppTheme> => {
  const [colors, site] = await Promise.all([fetchColors(), known ?? describe()])
  const logo = readText(site?.headerImageUrl)
  return { ...AppConfig.DEFAULT_THEME, ...colors, ...(logo && { logo }) }
}
