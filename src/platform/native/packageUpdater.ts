import { callNativeClass, importResourceClass, type NativeClass } from './extensions'

export interface PackageUpdateState {
  /** The updater may update this device now. */
  eligible: boolean
  /** "PREPARING" while the package is on its way, "STAGED" when it is ready to be installed. */
  state: string
  buildNumber: string
  checksumSha256: string
}

/** What the updater does, by the name of the action: its payload and its result. */
export interface PackageActions {
  lifecycle: [{ foreground: boolean; busy: boolean; enabled: boolean }, unknown]
  prepare: [undefined, PackageUpdateState]
  status: [undefined, PackageUpdateState]
  /** The state is "CONFIRMATION_OPENED" when the system asks the person to install. */
  confirm: [{ buildNumber: string }, { state: string }]
}

const answerTimeout = 5000

let apkUpdateRuntime: NativeClass | undefined

/** False where the installed package has no updater. */
export function bindPackageUpdater(): boolean {
  apkUpdateRuntime ??= importResourceClass('cn.vexo.resource.ApkUpdateRuntime')
  return apkUpdateRuntime !== undefined
}

export async function dispatchNativeUpdater<Action extends keyof PackageActions>(
  action: Action,
  payload?: PackageActions[Action][0],
): Promise<PackageActions[Action][1]> {
  if (!apkUpdateRuntime) throw new Error('当前设备不支持自动更新')
  let timer: ReturnType<typeof setTimeout> | undefined
  const silence = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('原生更新入口未响应')), answerTimeout)
  })
  try {
    const { ok, value } = await Promise.race([
      callNativeClass(apkUpdateRuntime, action, payload ?? {}),
      silence,
    ])
    if (ok !== true) throw new Error('当前设备不支持自动更新')
    return value
  } finally {
    clearTimeout(timer)
  }
}
