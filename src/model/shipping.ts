/** The carriers' vehicle types. */
export const vehicleKinds = ['家用轿车', '城市SUV', '新能源', '皮卡货车'].map((name, index) => ({
  name,
  value: index + 1,
}))

/** Cars of one model in a transport. */
export const blankVehicles = () => ({
  carxingID: '' as number | '',
  carxingName: '',
  total: '',
  /** Per car, in 万. */
  price: '',
  /** Expanded. */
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
  /** The person who collects the cars. */
  receiver: '',
  receiver_phone: '',
})

export type ShippingForm = ReturnType<typeof blankShipping>
