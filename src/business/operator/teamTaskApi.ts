import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, postJson, putJson } from '@/core/server/requestClient'
import { type MyTeamTask, type TeamTask, toMyTeamTask, type toNewTask, toTeamTask } from './teamTask'

export const teamTaskApi = {
  listForOperator: async () =>
    listIn<TeamTask>(await getJson('/station/operator-dashboard/team-tasks'), 'items').map(toTeamTask),

  /** What is sent again under the same `requestId` is published once. */
  create: (task: ReturnType<typeof toNewTask>, requestId: string) =>
    postJson('/station/operator-dashboard/team-tasks', { ...task, requestId }),

  close: (id: string) => putJson(path`/station/operator-dashboard/team-tasks/${id}/close`, {}),

  async listMine() {
    const answer = await getJson<{ inTeam?: boolean } | null>('/station/dashboard/team-tasks/my')
    return { inTeam: answer?.inTeam === true, items: listIn<MyTeamTask>(answer, 'items').map(toMyTeamTask) }
  },

  complete: (id: string) => putJson(path`/station/dashboard/team-tasks/${id}/complete`, {}),
}
