import { createEvent } from '@/platform/events'
import type { DeniedPermissions, RtcEventModule, RtcPlugin } from './rtcPlugin'

/** A class of a native extension: one way in, and an answer as JSON text. */
export interface NativeClass {
  dispatch(action: string, argumentsJson: string, callback: { onResult(answerJson: string): void }): void
}

/** Links that opened the app, as the phone tells them. */
export interface LinkOptions {
  appLink?: string
  appScheme?: string
}

/** How the app was started and woken. The last three know only Android. */
export interface NativeLaunch {
  launchOptions(): LinkOptions
  enterOptions(): LinkOptions
  readIntentData?(): string
  clearIntentData?(): void
  launchArguments?(): string
}

/** What a native shell brings along; a browser has none of it. */
export interface NativeExtensions {
  launch?: NativeLaunch
  /** The folder of the installed package that holds the app's pages and scripts. */
  webResourcePath?: string
  /** Of the plugin package "vexoResourceUpdater"; called before one of its classes is imported. */
  includeResourceHook?: () => void
  'cn.vexo.resource.ResourceRuntime'?: NativeClass
  'cn.vexo.resource.ApkUpdateRuntime'?: NativeClass
  /** Of the plugin package "vexoAppleIapClosure". */
  invokeAppleIapByJs?: (requestJson: string, callback: (answerJson: string) => void) => void
  'TRTCCloudUniPlugin-TRTCCloudImpl'?: RtcPlugin
  /** Carries the events of the real-time plugin. */
  globalEvent?: RtcEventModule
  /** Where the app has to ask before it uses camera or microphone, as on Android. */
  requestPermissions?: (permissions: string[]) => Promise<DeniedPermissions>
}

let extensions: NativeExtensions = {}

/** Raised by the shell when a link reaches the app while it runs. */
export const intentArrived = createEvent()

/** For a native shell, a development setting and tests. */
export function provideNativeExtensions(provided: NativeExtensions): void {
  extensions = provided
}

export const getNativeExtensions = (): NativeExtensions => extensions

type ResourceClass = 'cn.vexo.resource.ResourceRuntime' | 'cn.vexo.resource.ApkUpdateRuntime'

export function importResourceClass(name: ResourceClass): NativeClass | undefined {
  extensions.includeResourceHook?.()
  return extensions[name]
}

export interface NativeResult {
  ok: boolean
  value?: unknown
  message?: string
}

/** Resolves what the class answers. Rejects when it cannot be called, or when the answer is no JSON. */
export function callNativeClass(
  nativeClass: NativeClass,
  action: string,
  values: object,
): Promise<NativeResult> {
  return new Promise((resolve, reject) => {
    const onResult = (answer: string) => {
      try {
        resolve(JSON.parse(answer))
      } catch (error) {
        reject(error)
      }
    }
    nativeClass.dispatch(action, JSON.stringify(values), { onResult })
  })
}
