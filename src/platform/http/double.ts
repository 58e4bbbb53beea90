import { HttpFailure, type HttpClient, type HttpReply, type HttpRequest } from './contract'

export * from './contract'

type Answer = (request: HttpRequest) => Partial<HttpReply> | Promise<Partial<HttpReply>>

/** Every request, in the order in which they were sent. */
export const sentRequests: HttpRequest[] = []

const nobodyAnswers: Answer = () => {
  throw new HttpFailure('A server with the specified hostname could not be found.', undefined, 'unknownHost')
}

let answer = nobodyAnswers

/** From now on answers every request; an answer without a status is a success. Without it no server can be reached. */
export function answerRequests(next: Answer = nobodyAnswers) {
  answer = next
}

async function inTime<Reply>(reply: Promise<Reply>, timeout: number): Promise<Reply> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new HttpFailure('The request timed out.', undefined, 'tooLate')), timeout)
  })
  return Promise.race([reply, late]).finally(() => clearTimeout(timer))
}

export const http: HttpClient = {
  async send(request) {
    sentRequests.push(request)
    const given = answer(request)
    const content = given instanceof Promise ? await inTime(given, request.timeout) : given
    const reply: HttpReply = { status: 200, headers: {}, body: undefined, ...content }
    if (reply.status >= 200 && reply.status < 300) return reply
    throw new HttpFailure(typeof reply.body === 'string' ? reply.body : JSON.stringify(reply.body ?? ''), reply)
  },
}

export const localAddress = (address: string) => address
export const publicAddress = (address: string) => address
