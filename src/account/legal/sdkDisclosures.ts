import { getNativeExtensions, type NativeExtensions } from '@/platform/native/extensions'

/** Code of another company that runs in the app and handles personal information. */
export interface SdkDisclosure {
  id: string
  name: string
  provider: string
  version: string
  purpose: string
  scene: string
  processing: string
  permission: string
  collectedData: string[]
  privacyPolicyUrl: string
  officialWebsite: string
}

const provider = '腾讯云计算（北京）有限责任公司'

/** What is to be told of each SDK, once the app carries it: as a package of its own, or as a plugin of the native shell. */
const knownSdks: (Omit<SdkDisclosure, 'version'> &
  ({ packageName: string } | { plugin: keyof NativeExtensions; version: string }))[] = [
  {
    id: 'tencent-im',
    packageName: '@tencentcloud/chat',
    name: '腾讯云即时通信 IM SDK',
    provider,
    purpose: '提供单聊、群聊、会话和消息收发能力',
    scene: '用户进入即时通信相关页面后动态加载',
    processing: '采用 SSL / HTTPS 加密传输，并采取加密、去标识化等安全措施',
    permission: '网络访问；当前 H5 版本不申请通讯录、定位或麦克风权限',
    collectedData: ['设备型号', '操作系统版本', '网络连接状态'],
    privacyPolicyUrl: 'https://cloud.tencent.com/document/product/269/58094',
    officialWebsite: 'https://cloud.tencent.com/product/im',
  },
  {
    id: 'tencent-trtc',
    plugin: 'TRTCCloudUniPlugin-TRTCCloudImpl',
    version: '1.4.7（官方插件）',
    name: '腾讯云实时音视频 TRTC SDK',
    provider,
    purpose: '提供直播间低延时语音连麦、音频传输和弱网重连能力',
    scene: '仅在用户主动申请连麦且主播批准后加载；退出连麦即释放麦克风',
    processing: '房间凭据由墨灯服务端临时签发，音频经腾讯云 TRTC 加密传输；不在客户端保存 SDKSecretKey',
    permission: '麦克风、网络访问、蓝牙音频设备（用户可拒绝，拒绝后仅不能连麦）',
    collectedData: ['麦克风音频', '设备型号', '操作系统版本', '网络质量', '临时房间标识与去标识化用户标识'],
    privacyPolicyUrl: 'https://cloud.tencent.com/document/product/647/57574',
    officialWebsite: 'https://cloud.tencent.com/product/trtc',
  },
]

/** A legal disclosure must be true of the build: it names what the app carries, in the version that it carries. */
export const listSdkDisclosures = (dependencies: Partial<Record<string, string>>): SdkDisclosure[] =>
  knownSdks.flatMap((sdk) => {
    const version =
      'plugin' in sdk ? getNativeExtensions()[sdk.plugin] && sdk.version : dependencies[sdk.packageName]
    return version ? [{ ...sdk, version }] : []
  })
