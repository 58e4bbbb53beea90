import { placeholderFor } from '@/navigation/PlaceholderScreen'

export const BluetoothDeviceScreen = placeholderFor('BluetoothDevice')
