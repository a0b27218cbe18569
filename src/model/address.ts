/** An address text cut where its parts end; what follows the district belongs to none. */
export function addressParts(address: string) {
  const [province = '', city = '', area = ''] = address.match(/.+?(?:省|市|自治区|自治州|县|区)/g) ?? []
  return { province, city, area }
}

/** A municipality is its own province: older records name it twice. */
const cityOf = (place: string) => place.replace(/^(.+市)\1/, '$1')

/** Where a used car is registered. */
export const withCities = <Of extends { license_city: string; old_carxing_license_city: string }>(sold: Of): Of => ({
  ...sold,
  license_city: cityOf(sold.license_city),
  old_carxing_license_city: cityOf(sold.old_carxing_license_city),
})
