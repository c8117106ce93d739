import type { Coloured } from '@/charts/wuyunliuqi/wuyunliuqiChart'

/** A style that does what data-tone does, in the colours that the engine gives. */
export const toneOf = ({ color, soft }: Coloured) => ({ '--tone': color, '--tone-tint': soft })
