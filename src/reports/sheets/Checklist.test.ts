import { Checklist } from './Checklist'

const people = ['Maya Thornton', 'Lena Hoffmann', 'Liam Castro'].map((name) => ({ id: name.slice(0, 4), name }))
const listOf = (...ticked: string[]) => new Checklist([{ title: 'Squad', items: people }], ticked)
const tickedIn = (list: Checklist) => list.tickedItems.map(({ id }) => id)

test('what a search hides keeps its tick, and counts', () => {
  const list = listOf('Maya')
  list.searchFor('LENA hoff')
  expect(list).toMatchObject({ isAllListedTicked: false, listedTickCount: 0 })
  list.toggleAll()
  expect(tickedIn(list)).toEqual(['Maya', 'Lena'])
  list.toggleAll()
  list.searchFor('')
  expect(tickedIn(list)).toEqual(['Maya'])
  list.untickAll()
  expect(tickedIn(list)).toEqual([])
})

test('a search that finds nobody changes nobody', () => {
  const list = listOf('Liam')
  list.searchFor('hoffmann maya')
  expect(list).toMatchObject({ isAllListedTicked: true, listedTickCount: 0 })
  list.toggleAll()
  expect(tickedIn(list)).toEqual(['Liam'])
})
