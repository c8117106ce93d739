import { describePerson } from '@server/base/accounts'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readOptional, readText, readWords } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { countOnline } from '@server/live/rooms/audience'
import { onRoom } from '@server/live/rooms/life'
import type { Room } from '@server/live/rooms/rooms'
import { liveNotifyDefaults, livePrivacyDefaults } from '@/live/service/catalogues'
import type { LiveSettings } from '@/live/service/officeRecords'

const saved = keep((): { userId: string; settings: LiveSettings }[] => [])
addPersonalData('profile', '直播设置', ownRecords(saved))

export const settingsOf = (hostId: string): LiveSettings =>
  saved.records.find(({ userId }) => userId === hostId)?.settings ?? {
    profile: { cover: '', name: `${describePerson(hostId).nickname}的直播间`, desc: '' },
    notify: liveNotifyDefaults,
    privacy: livePrivacyDefaults,
  }

/** How many watch, as this person may see it: 0 when the host does not show it. */
export const countShownOnline = (room: Room, userId: string | undefined) =>
  room.hostId === userId || settingsOf(room.hostId).privacy.showViewCount ? countOnline(room) : 0

function readSwitches<Switches extends Record<string, boolean>>(sent: unknown, defaults: Switches): Switches {
  const given = Object.entries(sent ?? {}).filter(([key, on]) => key in defaults && typeof on === 'boolean')
  return { ...defaults, ...Object.fromEntries(given) }
}

export function saveSettings(userId: string, body: Record<string, unknown>): void {
  const { cover, name, desc }: Record<string, unknown> = Object(body.profile)
  const settings = {
    profile: {
      cover: readText(cover),
      name: readWords(name, '直播间名称', 40),
      desc: readOptional(desc, '直播间简介', 100),
    },
    notify: readSwitches(body.notify, liveNotifyDefaults),
    privacy: readSwitches(body.privacy, livePrivacyDefaults),
  }
  saved.records = [...saved.records.filter((one) => one.userId !== userId), { userId, settings }]
}

onRoom('ended', (room) => {
  room.isRecorded &&= settingsOf(room.hostId).privacy.autoRecord
})
