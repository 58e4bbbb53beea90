import { useState } from 'react'

import { TextArea } from './TextArea'

type PasswordInputProps = Omit<Parameters<typeof TextArea>[0], 'rightIcon' | 'rightIconOnPress' | 'secureTextEntry'>

/** Shows what has been typed at a press on its eye. */
export const PasswordInput = (props: PasswordInputProps) => {
  const [isHidden, setIsHidden] = useState(true)
  return (
    <TextArea
      {...props}
      keepsRightIcon
      rightIcon={isHidden ? 'eye-off-outline' : 'eye-outline'}
      rightIconOnPress={() => setIsHidden(!isHidden)}
      secureTextEntry={isHidden}
    />
  )
}
