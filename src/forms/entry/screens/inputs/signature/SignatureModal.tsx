import { observer } from 'mobx-react-lite'
import { type Dispatch, type SetStateAction, useEffect, useRef, useState } from 'react'
import { useWindowDimensions, View } from 'react-native'
import type Svg from 'react-native-svg'

import { Button, H3, Modal } from '@/components'
import { useTranslation } from '@/i18n'
import { device } from '@/platform/device'
import { orientation } from '@/platform/orientation'
import { useTheme } from '@/theme'

import type { Signing } from '../../../open/OpenForm'
import { useFormRenderer } from '../../form/FormRendererProvider'
import { SignaturePad } from './SignaturePad'
import { SIGNATURE, type Stroke } from './strokes'

interface SignatureModalProps {
  /** Nothing while nobody signs. */
  signing: Signing | null
  close: () => void
}

/** Where the user signs. */
export const SignatureModal = ({ signing, close }: SignatureModalProps) => {
  const { applyStyle } = useTheme()
  // Kept here, they are still there after something else has covered the dialog.
  const [strokes, setStrokes] = useState<readonly Stroke[]>([])
  const end = () => {
    setStrokes([])
    close()
  }
  return (
    <Modal
      animationEnabled={false}
      handleClose={end}
      innerStyle={applyStyle('w-auto max-w-full items-center')}
      isVisible={signing !== null}
      title={signing?.label}
    >
      {signing && <SignatureWrapper {...signing} close={end} setStrokes={setStrokes} strokes={strokes} />}
    </Modal>
  )
}

/** It belongs to the form, as turning the phone can take the field off the screen. */
export const FormSignatureModal = observer(() => {
  const openForm = useFormRenderer()
  return <SignatureModal close={() => openForm.setSigning(null)} signing={openForm.signing} />
})

/** What stands around the paper: the margins of the window and the dialog, its title and its buttons. */
const AROUND = { width: 80, height: 200 }

interface SignatureWrapperProps extends Signing {
  strokes: readonly Stroke[]
  setStrokes: Dispatch<SetStateAction<readonly Stroke[]>>
  close: () => void
}

const SignatureWrapper = ({ label, onSignatureComplete, strokes, setStrokes, close }: SignatureWrapperProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const window = useWindowDimensions()
  const picture = useRef<Svg>(null)
  useSidewaysScreen()

  const finish = () =>
    picture.current?.toDataURL((data) => {
      if (!data) return
      // Android breaks the text into lines.
      onSignatureComplete(`data:image/png;base64,${data.replaceAll(/\s/g, '')}`)
      close()
    }, SIGNATURE)

  if (device.platform === 'ios' && device.isTablet && window.height > window.width) {
    return <H3 style={applyStyle('my-8')}>{t('form.wet-signature-field.tablet.requires-horizontal')}</H3>
  }
  const ratio = SIGNATURE.width / SIGNATURE.height
  const width = Math.min(window.width - AROUND.width, (window.height - AROUND.height) * ratio)
  const isEmpty = strokes.length === 0
  return (
    <>
      <SignaturePad
        label={label}
        picture={picture}
        strokes={strokes}
        width={width}
        onStroke={(stroke) => setStrokes((drawn) => [...drawn, stroke])}
      />
      <View style={[applyStyle('flex-row gap-4 mt-2'), { width }]}>
        <Button disabled={isEmpty} style={applyStyle('flex-1')} type="outline" onPress={() => setStrokes([])}>
          {t('form.wet-signature-field.clear')}
        </Button>
        <Button disabled={isEmpty} style={applyStyle('flex-1')} onPress={finish}>
          {t('form.wet-signature-field.done')}
        </Button>
      </View>
    </>
  )
}

/** There is more room to sign on a screen that lies on its side. An iPad can't be told to turn: its user turns it. */
function useSidewaysScreen() {
  useEffect(() => {
    const { isLocked, current } = orientation
    if (device.platform === 'ios' && device.isTablet) orientation.allowAll()
    else orientation.lockLandscape()
    return () => {
      if (!isLocked) orientation.allowAll()
      else if (current === 'landscape') orientation.lockLandscape()
      else orientation.lockPortrait()
    }
  }, [])
}
