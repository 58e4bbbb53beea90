/** The RPC family reports a refusal inside a successful reply. */
export class RpcException extends Error {
  readonly type: string

  constructor(type: string, detailMessage: string) {
    super(detailMessage)
    this.type = type
  }
}

/** The REST family reports a refusal with an error status. */
export class ResourceError extends Error {
  readonly status: number
  readonly errorCode: string

  constructor(status: number, errorCode: string, message: string) {
    super(message)
    this.status = status
    this.errorCode = errorCode
  }
}

export const loginException = (detailMessage: string) => new RpcException('LoginException', detailMessage)

export const noAccess = (what: string) => new RpcException('UnauthorizedAccessException', `No access to ${what}`)
