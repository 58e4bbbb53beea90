/**
 * The answer, as long as somebody waits for it: a step that was given up goes no further than this. Whoever begins such a
 * step hands it on to all that has a part in it.
 */
export type WhileWanted = <Answer>(answer: Promise<Answer>) => Promise<Answer>
