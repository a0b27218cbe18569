/** The picture store cuts and shrinks a picture to this size when its address asks for it. */
export const smallPicture = (address: string, height = 304, width = 380): string =>
  `${address}${address.includes('?') ? '&' : '?'}x-oss-process=image/resize,m_fill,h_${height},w_${width}`
