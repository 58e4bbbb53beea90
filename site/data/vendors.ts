import { field, form, PROFILE, section } from './formBuilder.ts'

/** A profile form that holds what the site needs to ask a vendor for somebody's data. */
const tokenForm = (id: number, name: string, tokens: string[]) => {
  const fields = [...tokens, 'Connected On'].map((token) => field('Single Line Text', token))
  return { form: form(PROFILE, id, name, { category: 'Integrations' }, [section('Tokens', {}, fields)]), tokens }
}

export interface Vendor extends ReturnType<typeof tokenForm> {
  name: string
  /** How the portal names the vendor in what it posts. */
  answer: string
}

/** The vendors whose apps can be connected, by the name that the portal is given. */
export const vendors: Record<string, Vendor> = {
  OuraV2: { name: 'Oura Ring', answer: 'oura v2', ...tokenForm(211, 'Oura V2 Refresh Token', ['Refresh Token']) },
  GarminHealth: {
    name: 'Garmin Connect',
    answer: 'garmin',
    ...tokenForm(212, 'Garmin Athlete Token Info', ['Access Token', 'Access Token Secret']),
  },
  Polar: { name: 'Polar', answer: 'polar', ...tokenForm(213, 'Polar Access Token', ['Access Token']) },
}

export const tokenForms = Object.values(vendors).map((vendor) => vendor.form)
