/** What a person can choose from when they export their data. */
export const dataCategories = [
  'profile',
  'posts',
  'comments',
  'favorites',
  'orders',
  'learning',
  'notes',
  'follows',
] as const
export type DataCategory = (typeof dataCategories)[number]

/** What one area has of a person. */
export interface PersonalShare {
  /** Their own records: no secrets, and nothing that others have written. */
  read(userId: string): object[] | Promise<object[]>
  /** When the account is deleted. Left out for what the law has us keep, such as orders. */
  erase?(userId: string): unknown
}

const shares = new Map<string, PersonalShare & { category: DataCategory }>()

/** Whatever an area keeps of people it names here, so that it is exported with their data and goes with their account. */
export function addPersonalData(category: DataCategory, name: string, share: PersonalShare): void {
  shares.set(name, { ...share, category })
}

/**
 * The share of a plain list whose records name their owner in `userId` or `authorId`. `ofOthers` are the fields that
 * somebody else has filled in, such as a shop's reply; they stay out of the export.
 */
export function ownRecords<T extends { userId?: string } | { authorId: string }>(
  kept: {
    records: T[]
  },
  ofOthers: (keyof T)[] = [],
): Required<PersonalShare> {
  const isOwnField = ([field]: [string, unknown]) => !ofOthers.includes(field as keyof T)
  const ownerOf = (record: T) => ('authorId' in record ? record.authorId : record.userId)
  return {
    read: (userId) =>
      kept.records
        .filter((record) => ownerOf(record) === userId)
        .map((record) => Object.fromEntries(Object.entries(record).filter(isOwnField))),
    erase(userId) {
      const others = kept.records.filter((record) => ownerOf(record) !== userId)
      kept.records.splice(0, kept.records.length, ...others)
    },
  }
}

/** The share of what a practitioner has noted about their clients: it goes with the account, but no export hands it out. */
export const recordsAboutOthers = (kept: { records: { userId: string }[] }): PersonalShare => ({
  read: () => [],
  erase: ownRecords(kept).erase,
})

/** The person's records of one category, by the names of their shares. */
export async function readPersonalData(
  userId: string,
  wanted: DataCategory,
): Promise<Record<string, object[]>> {
  const chosen = [...shares].filter(([, { category }]) => category === wanted)
  return Object.fromEntries(
    await Promise.all(chosen.map(async ([name, { read }]) => [name, await read(userId)])),
  )
}

export function erasePersonalData(userId: string): void {
  for (const { erase } of shares.values()) erase?.(userId)
}
