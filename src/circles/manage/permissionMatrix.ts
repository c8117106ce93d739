import { recordReader } from '@/core/server/recordReader'

export interface PermissionRow {
  key: string
  label: string
  group: string
  /** The owner's alone: it cannot be granted. */
  locked: boolean
  /** By role. */
  values: Partial<Record<string, boolean>>
}

/** Which of the roles that help an owner may do what. Roles, rows and their words are the server's. */
export interface PermissionMatrix {
  roles: string[]
  permissions: PermissionRow[]
}

export const toPermissionMatrix = recordReader<PermissionMatrix>({
  roles: [''],
  permissions: [{ key: '', label: '', group: '', locked: false, values: {} }],
})

/** Runs of rows with the same group; a group that comes again begins anew. */
export function toBlocks(rows: PermissionRow[]) {
  const blocks: { group: string; rows: PermissionRow[] }[] = []
  for (const row of rows) {
    const last = blocks.at(-1)
    if (last?.group === row.group) last.rows.push(row)
    else blocks.push({ group: row.group, rows: [row] })
  }
  return blocks
}

/** As it is saved: for each role, whether it holds each permission that can be granted. */
export function toGrants({ roles, permissions }: PermissionMatrix) {
  const open = permissions.filter(({ locked }) => !locked)
  const heldBy = (role: string) =>
    Object.fromEntries(open.map(({ key, values }) => [key, Boolean(values[role])]))
  return Object.fromEntries(roles.map((role) => [role, heldBy(role)]))
}

export const toggleCell = (matrix: PermissionMatrix, key: string, role: string): PermissionMatrix => ({
  ...matrix,
  permissions: matrix.permissions.map((row) =>
    row.key === key ? { ...row, values: { ...row.values, [role]: !row.values[role] } } : row,
  ),
})
