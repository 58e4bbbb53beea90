/*
 * Checks WidgetEditor through the rows it hands to the screen and through its active ids. Rows are
 * flattened to one line of ids and statuses, and a drag is played by moving a row and passing the
 * result to drop, as the list on the screen does.
 */
import { WidgetEditor } from './WidgetEditor'

const widgets = (...ids: string[]) => ids.map((id) => ({ id }))

/** What is on the screen, as one line. */
const shown = (editor: WidgetEditor, ids: string[], isSearching = false) =>
  editor
    .rowsOf(widgets(...ids), isSearching)
    .map((row) => ('widget' in row ? row.widget.id : row.status))
    .join(' ')

/** Drags the row at one place of the screen to another. */
function drag(editor: WidgetEditor, ids: string[], from: number, to: number) {
  const rows = editor.rowsOf(widgets(...ids), false)
  // The row is taken out before it is put in, so `to` is its index in the finished order, which is
  // where drop looks for it.
  const [dragged] = rows.splice(from, 1)
  if (dragged) rows.splice(to, 0, dragged)
  editor.drop({ data: rows, from, to })
}

const COACH = ['favoriteEvents', 'favoriteDashboards', 'reports', 'currentGroup']

test('a widget that is added comes last, and one that is removed goes to its place among the others', () => {
  const editor = new WidgetEditor(['reports', 'favoriteEvents'])
  expect(shown(editor, COACH)).toBe('reports favoriteEvents separator currentGroup favoriteDashboards')
  editor.add('currentGroup')
  editor.remove('favoriteEvents')
  expect(shown(editor, COACH)).toBe('reports currentGroup separator favoriteDashboards favoriteEvents')
})

// The rows at the start are reports 0, favoriteEvents 1, currentGroup 2, separator 3 and
// favoriteDashboards 4. Dragging 0 to 3 moves the separator up to 2, so reports lands below it and
// is no longer active.
test.each([
  ['to the top', 2, 0, 'currentGroup kioskEvents reports favoriteEvents'],
  ['under another', 0, 1, 'kioskEvents favoriteEvents reports currentGroup'],
  ['into the active ones', 4, 1, 'kioskEvents reports favoriteDashboards favoriteEvents currentGroup'],
  ['right under the separator', 0, 3, 'kioskEvents favoriteEvents currentGroup'],
  ['nowhere', 1, 1, 'kioskEvents reports favoriteEvents currentGroup'],
])('dragged %s', (_where, from, to, active) => {
  // Kiosk mode has a widget that nobody sees here.
  const editor = new WidgetEditor(['kioskEvents', 'reports', 'favoriteEvents', 'currentGroup'])
  drag(editor, COACH, from, to)
  expect(editor.active.join(' ')).toBe(active)
})

test('only what is empty is called empty', () => {
  const none = new WidgetEditor([])
  expect(shown(none, ['favoriteEvents'])).toBe('emptyActiveList separator favoriteEvents')
  expect(shown(none, [], true)).toBe('separator')
  expect(shown(new WidgetEditor(['favoriteEvents']), ['favoriteEvents'])).toBe(
    'favoriteEvents separator emptyInactiveList',
  )
  // The active list holds reports, which is merely not shown, so no row calls it empty.
  expect(shown(new WidgetEditor(['reports']), ['favoriteEvents'])).toBe('separator favoriteEvents')
})
