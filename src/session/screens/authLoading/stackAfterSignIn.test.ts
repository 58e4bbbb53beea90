import { stackAfterSignIn } from './stackAfterSignIn'

type Stack = Parameters<typeof stackAfterSignIn>[0]

/** With another screen on top, as the navigator keeps them. */
const withScreen = (state: object, name: string) => {
  const routes = [...Object(state).routes, { key: name, name }]
  // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- as much of the navigator's state as is read
  return { index: routes.length - 1, routes } as unknown as Stack
}

const open = withScreen(withScreen(stackAfterSignIn(withScreen({ routes: [] }, 'Login'), 1), 'FormView'), 'LastLogin')

test.each([
  ['a user whose session ended goes on with the open form', 1, ['Tabs', 'FormView']],
  ['another user sees nothing of it', 2, ['Tabs']],
])('%s', (_, accountId, names) => {
  expect(stackAfterSignIn(open, accountId).routes.map(({ name }) => name)).toEqual(names)
})
