export const blankAdvert = {
  img_path: '',
  name: '',
  link: '',
  /** 1 a web page, 2 a page of the app, 3 a web page inside the customers' mini-program. */
  link_type: 0,
}

export type Advert = typeof blankAdvert
