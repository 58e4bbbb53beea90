import { type CalledOf, operation, type Route, type Service } from '../operations'
import { requestInVersion } from '../request'
import type { CalledOperations } from './calledOperations'

/**
 * A service's operations, each with its parameters in order ("id, filter"; '' for none), which are the members of the
 * request's body. The few operations that travel in another way say how.
 */
type Operations<Name extends PropertyKey> = Readonly<Record<Name, string | Route>>

const performKelvoraRequestVersioned = requestInVersion('6.13.5')

export function service<const Name extends string, Operation extends string>(
  name: Name,
  operations: Operations<Operation> & Operations<keyof CalledOf<Name, CalledOperations>>,
): Service<Name, Operation, CalledOperations> {
  const address = `/api/v2/${name.slice('I'.length, -'Service'.length).toLowerCase()}`
  const entries = Object.entries<string | Route>(operations).map(([key, value]) => {
    const route: Route = typeof value === 'string' ? { method: 'POST', path: `${address}/${key}`, body: value } : value
    return [key, operation(performKelvoraRequestVersioned, route)]
  })
  return Object.fromEntries(entries)
}

/** The eight operations that every service has that keeps records of one kind. */
export function recordsOf(entity: string, entities = `${entity}s`) {
  return {
    getById: 'id',
    save: entity,
    get: 'filter',
    delete: 'obj',
    count: 'filter',
    deleteMany: 'objs',
    saveMany: entities,
    getAllCacheFirst: 'ids',
  }
}
