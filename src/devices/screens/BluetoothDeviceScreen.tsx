import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const BluetoothDeviceScreen = () => <PlaceholderScreen name="BluetoothDevice" />
