/** Returns the URL of a thumbnail, which the image server crops to this size. */
export const smallPicture = (address: string, height = 304, width = 380): string =>
  `${address}${address.includes('?') ? '&' : '?'}x-oss-process=image/resize,m_fill,h_${height},w_${width}`
