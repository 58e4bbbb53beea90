import { placeholderFor } from '@/navigation/PlaceholderScreen'

export const BluetoothScreen = placeholderFor('Bluetooth')
