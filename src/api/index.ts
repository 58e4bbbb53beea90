export { formatUrl, hostOf, removeProtocol } from './addresses'
export { makeClientTimeString, makeIsoTimeString } from './clientTime'
export { askBehind } from './behind'
export { Connection, kelvoraAPI } from './connection'
export * from './enumerations'
export {
  appFailure,
  classifyRequestError,
  type FailureNames,
  isCredentialRefusal,
  isForNobody,
  isNamed,
  isOutage,
  isRefusal,
  isServerAnswer,
  isSessionEnd,
  isSilence,
  logFailure,
  SESSION_END,
} from './failures'
export { presentRecords } from './lostRecords'
export { withNumbers } from './numbers'
export { isEmptyAnswer } from './operations'
export { inTime, PATIENCE } from './inTime'
export type * from './records'
export { Retry } from './Retry'
export { askOn, performKelvoraRequest, type RequestConfig, type RequestOptions, setRequestConfig } from './request'
/** The newer interface's resources. It has two versions, and the app speaks both. */
export * as rest6135 from './rest/client6135'
export * as rest6140 from './rest/client6140'
export * from './serverFiles'
export * from './services'
export * from './shapes'
export { compareVersion } from './versions'
