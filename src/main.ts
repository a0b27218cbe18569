import './app/older-phones'
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './App.vue'
import './app/look.css'
import { start } from './app/start'

const app = createApp(App).use(createPinia())
void start(app)
app.mount('#app')

// An iPhone shows what lies under the finger only where somebody listens for touches.
document.body.addEventListener('touchstart', () => {}, { passive: true })

// Safari never asks again for a module that got lost while it was preloaded, unless something else asks for its file.
const askAnew = ({ target }: Event) => {
  if (target instanceof HTMLLinkElement) fetch(target.href).catch(() => {})
}
document.addEventListener('error', askAnew, { capture: true })
