import { observer } from 'mobx-react-lite'

import { Body } from '@/components'
import { IS_DEV_MODE } from '@/config'
import { useTheme } from '@/theme'

import { useCalculations } from '../../calculations'

/** Why a field's formula gives nothing: whoever writes a form sees it at once, and users of a released app never do. */
export const FormulaProblem = observer(({ fieldName }: { fieldName: string }) => {
  const { applyStyle } = useTheme()
  const problem = useCalculations().problems[fieldName]
  return IS_DEV_MODE && problem ? (
    <Body style={applyStyle('mt-1 text-danger-400')}>{`This formula gives nothing: ${problem}.`}</Body>
  ) : null
})
