import type { ShippingForm } from '@/model/shipping'
import { post } from '@/utils/call'

export const shipCars = (form: ShippingForm) => post('logistics/create', form)
