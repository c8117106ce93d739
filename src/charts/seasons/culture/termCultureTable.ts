import { autumnCulture } from './autumn'
import { springCulture } from './spring'
import { summerCulture } from './summer'
import { winterCulture } from './winter'

export const termCultureTable = { ...springCulture, ...summerCulture, ...autumnCulture, ...winterCulture }
