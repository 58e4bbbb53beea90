import { stackAfterSignIn } from './stackAfterSignIn'

const stackOf = (...routes: { name: string; params?: object }[]) =>
  // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- as much of the navigator's state as is read
  ({ index: routes.length - 1, routes }) as unknown as Parameters<typeof stackAfterSignIn>[0]

const open = [
  { name: 'Tabs', params: { accountId: 1 } },
  { name: 'FormView' },
  { name: 'LastLogin' },
  { name: 'AuthLoading' },
]

test.each([
  ['a user whose session ended goes on with the open form', 1, ['Tabs', 'FormView']],
  ['another user sees nothing of it', 2, ['Tabs']],
])('%s', (_, accountId, names) => {
  const { routes } = stackAfterSignIn(stackOf(...open), accountId)
  expect(routes.map(({ name }) => name)).toEqual(names)
  expect(routes[0]?.params).toMatchObject({ accountId })
})
