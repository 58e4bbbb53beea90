import type { Translate } from '@/i18n'

import type { MarkedArea } from './areaValue'

/** What no figure knows is shown as it is stored. */
export const nameOf = ({ code, stored }: MarkedArea, t: Translate) =>
  code ? t(`form.body-area.body-part.${code}`) : stored
