/** Splits an address into province, city and district. The rest is dropped. */
export function addressParts(address: string) {
  const [province = '', city = '', area = ''] = address.match(/.+?(?:省|市|自治区|自治州|县|区)/g) ?? []
  return { province, city, area }
}

/** Older records repeat the name of a municipality. */
const cityOf = (city: string) => city.replace(/^(.+市)\1/, '$1')

/** Corrects the cities where both cars are registered. */
export const withCities = <Of extends { license_city: string; old_carxing_license_city: string }>(sold: Of): Of => ({
  ...sold,
  license_city: cityOf(sold.license_city),
  old_carxing_license_city: cityOf(sold.old_carxing_license_city),
})
