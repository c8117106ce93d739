/** 7 is 07; fractions fall away. */
export const twoDigits = (number: number): string => String(Math.floor(number)).padStart(2, '0')
