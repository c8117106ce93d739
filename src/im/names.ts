/** What somebody without a name is called. */
export const shortId = (userId: string) => userId.slice(0, 8)
