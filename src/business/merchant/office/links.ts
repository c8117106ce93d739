import { returnTo } from '@/core/navigation/navigation'

export const backToWorkbench = () => returnTo('/merchant/dashboard')
