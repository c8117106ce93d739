import { toolCatalog } from '@/charts/tools/toolCatalog'
import { readStorage, writeStorage } from '@/platform/storage'

const key = 'vexo:workspace-tools'

export const workspaceTools = toolCatalog.filter(({ comingSoon }) => !comingSoon)
export const workspaceToolIds = workspaceTools.map(({ id }) => id)
export const workspaceToolDefaults: readonly string[] = ['bazi', 'ziwei', 'liuyao', 'qimen', 'ruler', 'hepan']

function readStored(): unknown {
  const stored = readStorage<unknown>(key)
  try {
    return typeof stored === 'string' ? JSON.parse(stored) : stored
  } catch {}
}

/** The tools that the practitioner keeps at hand on this device, in their order. */
export function readWorkspaceTools(): string[] {
  const stored = readStored()
  const known = Array.isArray(stored) ? stored.filter((id) => workspaceToolIds.includes(id)) : []
  return [...new Set<string>(known.length ? known : workspaceToolDefaults)]
}

export const saveWorkspaceTools = (ids: readonly string[]) => writeStorage(key, JSON.stringify(ids))

/** Undefined when the tool has no neighbour on that side. */
export function moveWorkspaceTool(ids: string[], id: string, direction: -1 | 1): string[] | undefined {
  const index = ids.indexOf(id)
  const neighbour = ids[index + direction]
  if (index >= 0 && neighbour) return ids.map((one) => ({ [id]: neighbour, [neighbour]: id })[one] ?? one)
}
