/*
 * Starts the app: creates the root component, holds the splash screen, registers the push handlers
 * and finally registers the root under the configured name.
 */
import '@/app/builtIns'
import 'expo'
import '@/app/quietLogs'

import { createRoot } from '@/app/root'
import { AppConfig } from '@/config'
import { lifecycle } from '@/platform/lifecycle'
import { registerRoot } from '@/platform/root'
import { registerBackgroundHandlers } from '@/push'

const Root = createRoot()
// Until the navigator is ready.
lifecycle.holdSplash()
registerBackgroundHandlers()
registerRoot(AppConfig.name, Root)
