/** Whether the person has asked their device for less motion. Style sheets follow that by themselves. */
export const prefersCalm = () => matchMedia('(prefers-reduced-motion: reduce)').matches
