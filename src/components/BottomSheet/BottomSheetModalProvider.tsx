import { BottomSheetModalProvider as SheetHost } from '@gorhom/bottom-sheet'
import { NavigationContext } from '@react-navigation/native'
import { observer } from 'mobx-react-lite'
import { type PropsWithChildren, useContext, useState } from 'react'
import { View } from 'react-native'
import { GestureHandlerRootView } from 'react-native-gesture-handler'

import { InputNotesContext, NO_NOTES } from '../InputNotes'
import { Layers } from './Layers'
import { LayersContext, useLayer } from './useLayer'

const fill = { flex: 1 }

/** Where sheets show. A full-screen modal needs one of its own: Android gives it a window that knows nothing of the app's. */
export const BottomSheetModalProvider = ({ children }: PropsWithChildren) => {
  const isInScreen = useContext(NavigationContext) !== undefined
  const [layers] = useState(() => new Layers({ isInScreen }))
  return (
    <LayersContext value={layers}>
      {/* A modal that opens from an input has inputs of its own. */}
      <InputNotesContext value={NO_NOTES}>
        <GestureHandlerRootView style={fill}>
          <SheetHost>
            <Screens layers={layers}>{children}</Screens>
          </SheetHost>
        </GestureHandlerRootView>
      </InputNotesContext>
    </LayersContext>
  )
}

const Screens = observer(({ layers, children }: PropsWithChildren<{ layers: Layers }>) => (
  <View {...useLayer(layers.screens)} style={fill}>
    {children}
  </View>
))
