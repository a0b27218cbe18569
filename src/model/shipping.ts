/** Kinds of car, as the platform's carriers tell them apart. */
export const vehicleKinds = ['家用轿车', '城市SUV', '新能源', '皮卡货车'].map((name, index) => ({
  name,
  value: index + 1,
}))

/** Cars of one kind that travel together. */
export const blankVehicles = () => ({
  carxingID: '' as number | '',
  carxingName: '',
  total: '',
  /** For one car, in 万. */
  price: '',
  /** Unfolded. */
  show: true,
})

export type Vehicles = ReturnType<typeof blankVehicles>

export const blankShipping = () => ({
  origin_province: '',
  origin_city: '',
  origin_area: '',
  origin_address: '',
  destination_province: '',
  destination_city: '',
  destination_area: '',
  destination_address: '',
  vehicle_info: [blankVehicles()],
  applicant: '',
  applicant_phone: '',
  /** Who fetches the cars. */
  receiver: '',
  receiver_phone: '',
})

export type ShippingForm = ReturnType<typeof blankShipping>
