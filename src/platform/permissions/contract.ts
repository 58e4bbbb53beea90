/**
 * Android asks for these while the app runs. Elsewhere all count as granted: the system asks by itself when it must.
 * Files and photos need none: people give them to the app with the system's pickers.
 */
export type RuntimePermission = 'notifications' | 'bluetoothScan' | 'bluetoothConnect' | 'fineLocation'

export interface Permissions {
  isGranted(permission: RuntimePermission): Promise<boolean>
  /** Asks for all of them together; true only when every one is granted. */
  request(...permissions: RuntimePermission[]): Promise<boolean>
}
