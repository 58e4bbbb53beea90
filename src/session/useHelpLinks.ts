import { AppConfig } from '@/config'

import { useAuth } from './KelvoraAuthProvider'

const { athleteHelpUrl, helpUrl, kioskHelpUrl, loginHelpUrl, privacyPolicy, termsConditions } = AppConfig

/** Where help and policies are read. A site may have pages of its own. */
export function useHelpLinks() {
  const links = useAuth().applicationDetails?.links
  return {
    athleteHelpUrl,
    helpUrl: links?.['help-center.url'] ?? helpUrl,
    kioskHelpUrl,
    loginHelpUrl: links?.['help-center.logging-in'] ?? loginHelpUrl,
    privacyPolicy: links?.['privacy-policy.url'] ?? privacyPolicy,
    termsConditions: links?.['terms-of-service.url'] ?? termsConditions,
  }
}
