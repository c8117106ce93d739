import { app } from '@server/app'
import { startSession } from '@server/base/accounts'

/** Answers the address of what was uploaded; `type` is that of the file, such as "image/png". */
export async function uploadAs(userId: string, type: string): Promise<string> {
  const [kind, ending] = type.split('/')
  const body = new FormData()
  body.set('file', new File([kind], `${kind}.${ending}`, { type }))
  const headers = { Authorization: `Bearer ${startSession(userId).accessToken}` }
  const answer = await app.request(`/api/v1/upload/${kind}`, { method: 'POST', headers, body })
  return (await answer.json()).data.url
}
