/** The address of a picture that the server paints from its name. */
export const landscape = (name: string) => `/api/v1/pictures/landscapes/${name}.svg`
