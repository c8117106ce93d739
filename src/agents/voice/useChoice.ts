import { computed, ref } from 'vue'

/** Which of the offers is chosen: the person's own for as long as it is offered, else the usual one or the first. */
export function useChoice<Offer>(
  listOffers: () => Offer[],
  keyOf: (offer: Offer) => string | number,
  findUsual: (offers: Offer[]) => Offer | undefined = () => undefined,
) {
  const key = ref<string | number>()
  return computed<Offer | undefined>({
    get() {
      const offers = listOffers()
      return offers.find((offer) => keyOf(offer) === key.value) ?? findUsual(offers) ?? offers[0]
    },
    set: (offer) => (key.value = offer && keyOf(offer)),
  })
}
