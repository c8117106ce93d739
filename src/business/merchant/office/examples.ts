/** Who visits the examples of the back office's pages: the owner of 松烟阁. */
export const asMerchant = { visitor: '13800000003' }
