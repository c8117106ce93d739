/** A record as the server sends it: any field may be missing or null. */
export type Sent<Fields> = { [Name in keyof Fields]?: Fields[Name] | null }

export type SentPerson = Sent<{ id: string; nickname: string; name: string; avatar: string; title: string }>

/** Counts and prices also come as texts. */
export type SentNumber = number | string

/** 0 for what is no number. */
export const toNumber = (value: unknown): number => (Number.isFinite(Number(value)) ? Number(value) : 0)

/** Ids are compared as texts, however they were sent. */
export const toId = (value: unknown): string => String(value ?? '')

export const toList = <Item>(value: Item[] | null | undefined): Item[] => (Array.isArray(value) ? value : [])

export const toDatePart = (time: unknown): string => String(time || '').slice(0, 10)
