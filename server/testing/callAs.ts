import { app } from '@server/app'
import { startSession } from '@server/base/accounts'

/** Makes a call, such as "POST /comment", as this person or as a visitor, and answers its envelope. */
export async function callAs(userId: string | undefined, call: string, body?: object) {
  const [method, path] = call.split(' ')
  const answer = await app.request(`/api/v1${path}`, {
    method,
    headers: userId ? { Authorization: `Bearer ${startSession(userId).accessToken}` } : {},
    body: body && JSON.stringify(body),
  })
  return answer.json()
}
