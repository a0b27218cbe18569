export { urlCodec } from './codec'
export { jumpToPage, pagePath, type PageAddress, type PageData, type PageLink } from './jump'
