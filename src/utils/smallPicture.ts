/** The picture store cuts and shrinks a picture to this size when its address asks for it. */
export const smallPicture = (address: string): string =>
  `${address}${address.includes('?') ? '&' : '?'}x-oss-process=image/resize,m_fill,h_304,w_380`
