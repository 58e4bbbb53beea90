import 'expo'

import { AppConfig } from '@/config'
import { registerRoot } from '@/platform/root'

import { registerBackgroundHandlers } from '@/push'
import { Root } from '@/app/root'

// Loading the root sets up the API client, which the background handlers need.
registerBackgroundHandlers()
registerRoot(AppConfig.name, Root)
