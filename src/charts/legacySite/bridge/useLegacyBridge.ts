import type { LegacyView } from '@/charts/legacySite/useLegacyView'
import { navigate } from '@/core/navigation/navigation'
import { toast } from '@/platform/dialogs'
import { openUrl } from '@/platform/openUrl'
import { useLegacyCompass } from './useLegacyCompass'
import { useLegacyLocation } from './useLegacyLocation'
import { useLegacyPayment } from './useLegacyPayment'
import { useLegacyShare } from './useLegacyShare'

/** Does what the old site's documents ask for with an address "vexo://<action>". */
export function useLegacyBridge(view: LegacyView, waysOut: { home(): void; login(): void }): void {
  const compass = useLegacyCompass(view)
  const actions: Record<string, (url: string) => unknown> = {
    ...waysOut,
    'customer-service': () => navigate('/customer-service'),
    'legacy-payment': useLegacyPayment(view),
    'legacy-share': useLegacyShare(view),
    location: useLegacyLocation(view),
    'compass-start': compass.startLegacyCompass,
    'compass-stop': compass.stopLegacyCompass,
    unsupported: () => toast('该功能暂不支持'),
  }

  view.handedOver.on((url) => {
    if (!/^vexo:/i.test(url)) return openUrl(url)
    const name = /^vexo:\/\/([^/?#]*)/i.exec(url)?.[1] ?? ''
    if (Object.hasOwn(actions, name)) actions[name](url)
  })
}
