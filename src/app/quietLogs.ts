import { IS_DEV_MODE } from '@/config'

/** Anybody who holds the phone can read its log. Packages write there as well, so it isn't left to each call. */
if (!IS_DEV_MODE) Object.assign(console, { debug() {}, log() {} })
