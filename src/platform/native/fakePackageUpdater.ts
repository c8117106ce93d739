import { type FakeActions, fakeNativeClass } from './fakeClass'
import type { PackageActions, PackageUpdateState } from './packageUpdater'

/** Stands in for the native updater: it takes a few questions to have the package ready. */
export function createFakePackageUpdater(
  fetchNewest: () => Promise<Pick<PackageUpdateState, 'buildNumber' | 'checksumSha256'>>,
) {
  const state = {
    update: { eligible: true, state: 'IDLE', buildNumber: '', checksumSha256: '' } as PackageUpdateState,
    lifecycle: { foreground: true, busy: false, enabled: true },
    /** How often the person was asked to install. */
    confirmations: 0,
    questionsUntilStaged: 2,
  }
  const actions: FakeActions<PackageActions> = {
    lifecycle(values) {
      state.lifecycle = values
    },
    async prepare() {
      if (state.update.state !== 'STAGED')
        state.update = { ...(await fetchNewest()), eligible: true, state: 'PREPARING' }
      return state.update
    },
    status() {
      if (state.update.state === 'PREPARING' && --state.questionsUntilStaged <= 0)
        state.update.state = 'STAGED'
      return state.update
    },
    confirm({ buildNumber }) {
      if (state.update.state !== 'STAGED' || state.update.buildNumber !== buildNumber) return state.update
      state.confirmations++
      return { state: 'CONFIRMATION_OPENED' }
    },
  }
  return { state, actions, runtime: fakeNativeClass(actions) }
}
