/** 《〈论语〉一百则》: a title within a title takes the inner marks. */
export const quoteTitle = (title: string) => `《${title.replaceAll('《', '〈').replaceAll('》', '〉')}》`
