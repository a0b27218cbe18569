import './app/older-phones'
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './App.vue'
import './app/look.css'
import { start } from './app/start'

const app = createApp(App).use(createPinia())
void start(app)
app.mount('#app')

// iOS applies :active only if there is a touch listener.
document.body.addEventListener('touchstart', () => {}, { passive: true })

// If a preload fails, Safari never requests the module again unless its file is fetched otherwise.
const requestAgain = ({ target }: Event) => {
  if (target instanceof HTMLLinkElement) fetch(target.href).catch(() => {})
}
document.addEventListener('error', requestAgain, { capture: true })
