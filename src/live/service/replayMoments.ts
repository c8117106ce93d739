/** The seconds of a moment of a replay as the server writes it, 00:12:30 or 12:30; 0 for what is no moment. */
export const readMoment = (text: string) =>
  text.split(':').reduce((seconds, part) => seconds * 60 + Number(part), 0) || 0
