import { libraryLink } from '@/classics/links'
import { getOpenPages, goBack, redirectPage } from '@/core/navigation/navigation'

/** One page back; a page that was opened by a link leads into the library. */
export const backToLibrary = () => (getOpenPages().length > 1 ? goBack() : redirectPage(libraryLink))
