// What a browser and the stand-in server tell each other in turns. Each says all that holds, so none is missed when lost.

export interface OwnReport {
  /** New whenever the connections to the others are to be made anew. */
  visit: string
  hasVideo: boolean
  /** The offer or the answer for each of the others, by their visit. */
  descriptions: Partial<Record<string, string>>
}

export interface PeerReport {
  visit: string
  userId: string
  hasVideo: boolean
  /** Muted by the host. */
  isSilenced: boolean
  /** Their offer or answer, once they have made it. */
  description?: string
}

export const signatureHeader = 'X-Rtc-Signature'
