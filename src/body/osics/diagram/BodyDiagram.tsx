import { useState } from 'react'
import { View } from 'react-native'

import { ButtonGroup } from '@/components'
import { useTranslation } from '@/i18n'

import { type Region, type Side, ZoomableFigure } from '../../figures'
import { BodyDiagramBack, BodyDiagramFront } from './figures'

/** The side of the body on which something is: what entries store. */
export type Aspect = 'Anterior' | 'Posterior'

/** Where an injury is. */
export interface BodyLocation {
  /** The code of its region in the tree of diagnoses: "KXXX". */
  code: string
  leftRight?: Side | undefined
  frontBack?: Aspect | undefined
}

interface BodyDiagramProps {
  /** The injuries to show. Those without a place on the body are left out. */
  parsedValue: readonly BodyLocation[]
  /** The aspect is always there, also for regions whose diagnoses have none. */
  onPathSelected: (location: BodyLocation) => void
  readOnly: boolean
  /** What is asked, for screen readers. */
  'aria-label': string
}

const VIEWS = {
  Anterior: { figure: BodyDiagramFront, text: 'form.osics.body-location.anterior' },
  Posterior: { figure: BodyDiagramBack, text: 'form.osics.body-location.posterior' },
} as const

const ASPECTS: readonly Aspect[] = ['Anterior', 'Posterior']

/** A region without a side, the lumbar spine, shows injuries without a side only. */
const isAt = ({ code, leftRight, frontBack }: BodyLocation, { id, side }: Region, aspect: Aspect) =>
  code === id && leftRight === side && (!frontBack || frontBack === aspect)

/** The body from the front and from behind, with its injuries. */
export const BodyDiagram = ({ parsedValue, onPathSelected, readOnly, 'aria-label': label }: BodyDiagramProps) => {
  const { t } = useTranslation()
  const [aspect, setAspect] = useState<Aspect>('Anterior')
  return (
    <View>
      <ButtonGroup
        aria-label={label}
        buttons={ASPECTS.map((each) => ({
          text: t(VIEWS[each].text),
          enabled: each === aspect,
          onPress: () => setAspect(each),
        }))}
      />
      <ZoomableFigure
        opensSomething
        figure={VIEWS[aspect].figure()}
        isSelected={(region) => parsedValue.some((location) => isAt(location, region, aspect))}
        readOnly={readOnly}
        testID={`body-diagram--${aspect}`}
        onPress={({ id, side }) => onPathSelected({ code: id, leftRight: side, frontBack: aspect })}
      />
    </View>
  )
}
