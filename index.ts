import 'expo'
import '@/app/quietLogs'

import { Root } from '@/app/root'
import { AppConfig } from '@/config'
import { lifecycle } from '@/platform/lifecycle'
import { registerRoot } from '@/platform/root'
import { registerBackgroundHandlers } from '@/push'

// Until the navigator is ready.
lifecycle.holdSplash()
// Loading the root has set up the API client, which the background handlers need.
registerBackgroundHandlers()
registerRoot(AppConfig.name, Root)
