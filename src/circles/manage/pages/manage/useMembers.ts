import { computed, ref } from 'vue'
import { circleRefresh } from '@/circles/browse/circleRefresh'
import type { CircleRole } from '@/circles/browse/roles'
import { confirmRemoval } from '@/circles/manage/confirmRemoval'
import {
  fetchCircleGuests,
  fetchManagedMembers,
  removeMember,
  setGuestShareRate,
  setMemberRole,
} from '@/circles/manage/manageApi'
import type { CircleGuest, ManagedMember } from '@/circles/manage/managed'
import { useAction } from '@/core/page/useAction'
import { useLoad } from '@/core/page/useLoad'
import { toast, toastSuccess } from '@/platform/dialogs'
import { useManagedList } from './useManagedList'

/** A circle's members with its guests, and what an owner does with them. */
export function useMembers(circleId: string, isShown: () => boolean) {
  const guests = useLoad(() => fetchCircleGuests(circleId), [] as CircleGuest[])
  const members = useManagedList(async (page) => {
    const [answer] = await Promise.all([fetchManagedMembers(circleId, page), page === 1 && guests.reload()])
    return answer
  }, isShown)
  const shownGuests = computed(() => (guests.error.value ? [] : guests.content.value))
  const openId = ref('')
  const changing = useAction()
  const sharing = useAction()

  function toggle({ id }: ManagedMember) {
    openId.value = openId.value === id ? '' : id
  }

  async function change(send: () => Promise<unknown>, done: string) {
    const work = async () => {
      await send()
      void toastSuccess(done)
      openId.value = ''
      circleRefresh.emit(circleId)
    }
    await changing.run(work, { fallback: '操作失败', reload: members.list.revalidate })
  }

  const appoint = ({ userId }: ManagedMember, role: CircleRole) =>
    change(() => setMemberRole(circleId, userId, role), '已更新角色')

  async function remove({ userId, name }: ManagedMember) {
    const question = `确定将「${name}」移出圈子？其发布的内容会保留。`
    if (await confirmRemoval(circleId, '移出圈子', question))
      await change(() => removeMember(circleId, userId), '已移出圈子')
  }

  async function setShare({ userId }: CircleGuest, shareRate: number) {
    if (sharing.busy.value) return void toast('操作进行中，请稍候')
    await sharing.run(() => setGuestShareRate(userId, shareRate, circleId), {
      key: userId,
      done: `分账比例已设为 ${shareRate}%`,
      fallback: '设置失败',
      reload: guests.reload,
    })
  }

  return {
    ...members,
    guests: shownGuests,
    guestsError: guests.error,
    reloadGuests: guests.reload,
    guestBusyUserId: sharing.busy,
    openId,
    toggle,
    appoint,
    remove,
    setShare,
  }
}
