import { readStorage, storage } from '@/platform/storage'

/** What the person has noted in the app; the phone's own permissions are not read. */
export type PermissionStatus = 'always' | 'while_using' | 'authorized' | 'denied' | 'not_determined'

export interface AppPermission {
  id: string
  name: string
  icon: string
  description: string
  purpose: string
  status: PermissionStatus
  required: boolean
  /** What does not work without it. */
  degradedFeature?: string
}

type Row = [
  id: string,
  name: string,
  icon: string,
  description: string,
  purpose: string,
  status: PermissionStatus,
  degradedFeature?: string,
]

// biome-ignore format: a table
const rows: Row[] = [
  ['location', '位置信息', 'map-pin', '获取您的地理位置', '用于推荐附近驿站、本地化内容推荐、发布位置标记', 'while_using', '无法使用附近推荐功能'],
  ['camera', '相机', 'camera', '拍摄照片和视频', '用于拍摄头像、发布图片/视频内容、扫码功能', 'authorized', '无法拍摄照片和视频'],
  ['microphone', '麦克风', 'mic', '录制音频', '用于语音搜索、发布语音内容、直播连麦', 'authorized', '无法使用语音功能'],
  ['photos', '相册', 'image', '访问您的照片和视频', '用于选择头像、发布图片/视频内容、保存图片', 'always', '无法选择本地图片'],
  ['contacts', '通讯录', 'users', '读取联系人信息', '用于发现已注册的朋友、邀请好友', 'denied', '无法发现通讯录好友'],
  ['calendar', '日历', 'calendar', '访问日历事件', '用于添加课程提醒、直播预约到日历', 'not_determined', '无法添加日历提醒'],
  ['notifications', '通知', 'bell', '发送推送通知', '用于消息提醒、课程提醒、直播开播提醒', 'authorized'],
]

export const permissionCatalog = rows.map(
  ([id, name, icon, description, purpose, status, degradedFeature]): AppPermission => ({
    id,
    name,
    icon,
    description,
    purpose,
    status,
    required: !degradedFeature,
    degradedFeature,
  }),
)

const key = 'mine_app_permissions'

export async function getPermissions(): Promise<AppPermission[]> {
  const noted = Object(readStorage(key))
  return permissionCatalog.map((one) => ({ ...one, status: noted[one.id] ?? one.status }))
}

/** False when the device cannot keep it. */
export async function updatePermission(id: string, status: PermissionStatus): Promise<boolean> {
  try {
    storage.set(key, { ...Object(storage.get(key) || {}), [id]: status })
    return true
  } catch {
    return false
  }
}
