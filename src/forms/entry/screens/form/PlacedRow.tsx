import { memo, type ReactNode, useState } from 'react'
import { type LayoutRectangle, Platform, View } from 'react-native'

export interface RowRenderers<Row> {
  renderRow: (row: Row) => ReactNode
  /** What stands for a row while a fling is faster than the rows. It fills the height that it gets, and must cost little. */
  renderSketch: (row: Row) => ReactNode
}

interface PlacedRowProps<Row> extends RowRenderers<Row> {
  row: Row
  /** Undefined for the row itself. */
  sketchHeight: number | undefined
  onPlaced: (key: string, layout: LayoutRectangle) => void
}

/**
 * A list keeps its place by something that it shows, while what stands above that changes. In a browser, this must not
 * be a thing that goes away itself.
 */
export const LOOSE: object = Platform.OS === 'web' ? { overflowAnchor: 'none' } : {}

/**
 * A row that is there already takes no part when others are drawn, and stays whole as long as it exists. Its outer view
 * stays when the row takes the place of its sketch, so that the list can hold on to it.
 */
// oxlint-disable-next-line typescript/no-unsafe-type-assertion -- `memo` forgets that the row is of the kind that is drawn
export const PlacedRow = memo(
  <Row extends { readonly key: string }>({
    row,
    sketchHeight,
    renderRow,
    renderSketch,
    onPlaced,
  }: PlacedRowProps<Row>) => {
    const [isWhole, setWhole] = useState(false)
    if (sketchHeight === undefined && !isWhole) setWhole(true)
    return (
      // Phones would leave out a view that shows nothing itself.
      <View collapsable={false}>
        {isWhole ? (
          <View key="row" style={LOOSE} onLayout={({ nativeEvent }) => onPlaced(row.key, nativeEvent.layout)}>
            {renderRow(row)}
          </View>
        ) : (
          <View key="sketch" style={[LOOSE, { height: sketchHeight }]}>
            {renderSketch(row)}
          </View>
        )}
      </View>
    )
  },
) as <Row>(props: PlacedRowProps<Row>) => ReactNode
