import { counsel, type Subject } from '@server/charts/judgement/subjects'
import type { Claim, Verdict } from '@server/charts/judgement/verdict'
import type { Chapter } from './reading'

/** The last chapter on a question: what to do, given how it stands, and the warnings of this board. */
export const adviseOn = (
  subject: Subject,
  { outlook, claim: [ground, outcome] }: Verdict,
  more: Chapter['claims'],
) =>
  ({
    title: '可以怎么做',
    about: 'advice',
    points: [outcome],
    claims: [[ground, counsel[subject][outlook]] satisfies Claim, ...more],
    asks: [['现在最该做的一件事是什么？', `${counsel[subject][outlook]}。这样说，是因为${ground}。`]],
  }) satisfies Chapter
