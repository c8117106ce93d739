import { type Ref, ref } from 'vue'
import { onPageShow } from '@/platform/pageStack/hooks'
import { getAccessToken } from './session'

/** Whether somebody is signed in, asked anew whenever the page is shown. Call it before the page's own `onPageShow`. */
export function useSignedIn(readToken = getAccessToken): Readonly<Ref<boolean>> {
  const isSignedIn = ref(readToken() !== '')
  onPageShow(() => {
    isSignedIn.value = readToken() !== ''
  })
  return isSignedIn
}
