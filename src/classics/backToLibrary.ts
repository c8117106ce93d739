import { goBackOr } from '@/core/navigation/navigation'
import { libraryLink } from './links'

export const backToLibrary = () => goBackOr(libraryLink)
