export { urlCodec } from './codec'
export { jumpToPage } from './jump'
