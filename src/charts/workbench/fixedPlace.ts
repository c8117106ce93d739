/** Where the Sun is read by the tools that have no place picker. */
export const fixedPlace = { lat: 38.93, lng: 115.42 }
