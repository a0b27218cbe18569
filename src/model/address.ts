/** An address text cut where its parts end; what follows the district belongs to none. */
export function addressParts(address: string) {
  const [province = '', city = '', area = ''] = address.match(/.+?(?:省|市|自治区|自治州|县|区)/g) ?? []
  return { province, city, area }
}
