/**
 * Every rule for writing counts, money and times. Rules that look alike differ in what format.test.ts shows side by side:
 * take the one that the page's own name calls for, and never merge two.
 */
export * from './ages'
export * from './counts'
export * from './dates'
export * from './durations'
export * from './masks'
export * from './money'
export * from './titles'
export * from './twoDigits'
