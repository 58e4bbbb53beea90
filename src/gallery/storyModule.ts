import type { ComponentType, ReactElement, ReactNode } from 'react'

/** Written as a method so that a story may take just the properties of its own component. */
export type Story = { draw(args: object): ReactNode }['draw']

/** Draws a story inside something that it needs around it. */
export type Decorator = (Story: ComponentType) => ReactElement

/** The default export of a story module. */
export interface StoryMeta {
  title: string
  component: unknown
  /** Given to every story of the module as its properties. */
  args?: object
  decorators?: readonly Decorator[]
  subcomponents?: Readonly<Record<string, unknown>>
}

/** All that a module exports beside its default is one story each, under the story's name. */
export interface StoryModule {
  readonly default: StoryMeta
  readonly [storyName: string]: StoryMeta | Story
}
