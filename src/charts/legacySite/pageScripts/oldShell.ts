import type { PageActions } from './pageActions'

/** Gives a document the entry points of the shell that it was written for; what it has of its own stays. */
export function installOldShell(actions: PageActions): void {
  const { openVexoAction, openLegacyShare, openLegacyPayload, openLegacyPayment, openNativeCompass } = actions
  const send = (action: string) => () => openVexoAction(action)
  const all = (names: string, call: () => void) =>
    Object.fromEntries(names.split(' ').map((name) => [name, call]))
  const shareLegacyPage = (...[, , , title, remark]: unknown[]) => openLegacyShare('page', { title, remark })

  const common = {
    openUrl: openLegacyPayload,
    openBrowser: actions.openTrustedLegacyUrl,
    home: send('home'),
    serviceWX: send('customer-service'),
    location: send('location'),
    openCompass: openNativeCompass,
    openWXmini: send('unsupported'),
    payWX: openLegacyPayment,
    sharePicture: (shareImgUrl: unknown) => openLegacyShare('image', { shareImgUrl }),
    savePicture: (shareImgUrl: unknown) => openLegacyShare('save', { shareImgUrl }),
  }

  window.webviewJS ??= {
    ...common,
    ...all('exitLogin mobileLogin', send('login')),
    ...all('playVoice voiceRecordReady voiceRecordStart voiceUpload', send('unsupported')),
    ...all(
      'stopVoice voiceRecordStop clearWeb hideTitle showTitle setTitle parentUpdate redDot cancelRedDot',
      () => {},
    ),
    shareWX: shareLegacyPage,
    errorBack: () => (history.length > 1 ? history.back() : openVexoAction('home')),
    errorReload: () => location.reload(),
  }

  const shareWX = (value: unknown) =>
    Array.isArray(value) ? shareLegacyPage(...value) : openLegacyShare('page', value)
  window.webkit ??= {}
  window.webkit.messageHandlers ??= {}
  for (const [name, postMessage] of Object.entries({ ...common, shareWX }))
    window.webkit.messageHandlers[name] ??= { postMessage }

  function handleWebUniMessage(message: unknown): void {
    const { action, payload } = Object(Object(message).data ?? message)
    const name = String(action).toLowerCase()
    if (name === 'pay') openLegacyPayment(payload?.trade_no)
    else if (name === 'service') common.serviceWX()
    else if (name === 'location') common.location()
    else if (name === 'compass' || name === 'opencompass') openNativeCompass()
    else if (name === 'share') openLegacyShare('page', payload)
  }

  window.webUni = {
    navigateTo: (options?: { url?: unknown }) => openLegacyPayload(options?.url),
    navigateBack: common.home,
    postMessage: handleWebUniMessage,
  }
}
