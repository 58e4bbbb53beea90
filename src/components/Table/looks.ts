import { device } from '@/platform/device'

/** Where a cell stands: in the header, among the rows, or in the index column to their left, which ends in a corner. */
export type CellKind = 'header' | 'cell' | 'index' | 'corner'

/** Compact, or with more room and fewer lines. */
export type TableVariant = 'default' | 'decorative'

interface Look {
  /** Every line of a table is that high, or higher for large texts. */
  height: string
  /** Of a column that isn't given another one. */
  width: string
  indexWidth: string
  box: Readonly<Record<CellKind, string>>
  text: Readonly<Record<CellKind, string>>
  /** Around all of them. */
  frame: string
}

/** How many times its usual size a text can have. */
export const LARGEST_TEXT = 2

/** How many times its usual size the user's texts have here. */
export const textGrowth = () => Math.min(device.fontScale, LARGEST_TEXT)

const INDEX = 'justify-center'

export const LOOKS: Readonly<Record<TableVariant, Look>> = {
  default: {
    height: 'h-10',
    width: 'w-28',
    indexWidth: 'w-10',
    box: {
      cell: 'px-2 border-b border-r border-accent-600',
      header: 'px-2 border-t border-b border-r border-accent-600 bg-accent-700',
      index: `${INDEX} border-b border-r border-accent-600`,
      corner: `${INDEX} border-t border-b border-r border-accent-600 bg-accent-700`,
    },
    text: {
      cell: 'flex-1 text-grayscale-300',
      header: 'flex-1 text-grayscale-50',
      index: 'text-center text-grayscale-300',
      corner: 'text-center text-grayscale-50',
    },
    frame: '',
  },
  decorative: {
    height: 'h-12 md:h-14',
    width: 'w-32',
    indexWidth: 'w-16',
    box: {
      cell: 'px-3 border-t border-accent-600',
      header: 'px-3',
      index: `${INDEX} border-t border-accent-600`,
      corner: INDEX,
    },
    text: {
      cell: 'flex-1 text-grayscale-300',
      header: 'flex-1 text-base md:text-lg font-medium text-grayscale-50',
      index: 'text-center text-grayscale-300',
      corner: 'text-center text-base md:text-lg font-medium text-grayscale-50',
    },
    frame: 'rounded-lg',
  },
}
