// Side views of fictional cars, painted in one colour each.
const wheel =
  '<symbol id="wheel" viewBox="0 0 64 64"><circle cx="32" cy="32" r="32" fill="#1d2025"/><circle cx="32" cy="32" r="23" fill="#c4cad1"/><circle cx="32" cy="32" r="20" fill="#3a4048"/><g stroke="#dfe4e9" stroke-width="5.5" stroke-linecap="round"><path d="M32 32V14M32 32l17.1-5.6M32 32l10.6 14.6M32 32L21.4 46.6M32 32l-17.1-5.6"/></g><circle cx="32" cy="32" r="5" fill="#8b939c"/></symbol>'

const forms = {
  sedan: `
    <ellipse cx="220" cy="211" rx="192" ry="9" fill="#000" opacity=".13"/>
    <path fill="currentColor" d="M38 176c-5-12-3-28 9-35 24-11 62-17 104-20 26-20 56-37 98-37 44 0 72 13 100 35 22 2 40 6 47 14 8 10 8 30 4 45l-8 9H44z"/>
    <path fill="#000" opacity=".16" d="M36 170c60 6 300 6 366 0l-2 9-8 8H44z"/>
    <path fill="#fff" opacity=".28" d="M50 143c30-9 66-15 104-18 70-4 160-4 232 2 4 2 8 5 9 8-80-8-250-8-351 12z"/>
    <path fill="#232a33" d="M165 121c22-16 48-28 79-28v27zM252 93c30 0 56 9 78 26l-78 1z"/>
    <path fill="#fff" opacity=".16" d="M196 120l26-24 14-2-24 26zM268 120l-8-26 14 1 10 25z"/>
    <path stroke="#000" stroke-opacity=".22" stroke-width="1.6" fill="none" d="M248 121c3 22 2 44-4 62M160 124c-4 20 0 44 6 60M334 122c-2 14-8 26-18 34"/>
    <path stroke="#000" stroke-opacity=".35" stroke-width="3" stroke-linecap="round" d="M222 137h15M304 135h15"/>
    <path fill="#f3f8fd" d="M44 150c10-6 24-9 36-9-4 8-18 13-38 14z"/><path fill="#c5302b" d="M398 140c-12-2-24-2-32 0 6 7 20 9 35 8z"/>
    <path fill="#22272e" d="M38 176l1 8 6 3h38l2-10zM160 179h122l-2 8H164zM358 178h41l-7 9h-32z"/>
    <circle cx="118" cy="180" r="36" fill="#17191d"/><circle cx="320" cy="180" r="36" fill="#17191d"/>
    <use href="#wheel" x="87" y="149" width="62" height="62"/><use href="#wheel" x="289" y="149" width="62" height="62"/>`,
  suv: `
    <ellipse cx="220" cy="213" rx="190" ry="9" fill="#000" opacity=".13"/>
    <path fill="currentColor" d="M40 172c-4-18-2-40 10-48 22-9 56-14 92-16 20-24 36-38 60-41 44-4 104-4 138 2 20 5 36 24 44 46 12 4 16 12 16 26 0 16-1 28-5 38l-8 8H46z"/>
    <path fill="#000" opacity=".16" d="M38 168c60 6 300 6 362 0l-3 11-8 8H46z"/>
    <path fill="#fff" opacity=".28" d="M52 125c30-8 60-13 94-14 80-4 170-4 236 2 5 1 8 3 11 6-90-8-250-7-347 12z"/>
    <path fill="#232a33" d="M156 107c14-17 28-29 46-31l34-2v32zM244 74h62v32h-62zM314 74c18 1 30 1 38 6 8 6 14 15 18 26l-56 0z"/>
    <path fill="#fff" opacity=".16" d="M186 106l22-30 14-1-22 31zM262 106l-6-32h14l8 32z"/>
    <path stroke="#000" stroke-opacity=".22" stroke-width="1.6" fill="none" d="M240 108c3 26 2 52-3 72M152 110c-4 24 0 52 6 70M311 108c0 20-4 34-14 46"/>
    <path stroke="#000" stroke-opacity=".35" stroke-width="3" stroke-linecap="round" d="M212 125h15M286 124h15"/><path stroke="#1d2025" stroke-width="3.5" stroke-linecap="round" d="M204 65c40-4 92-4 128 0"/>
    <path fill="#f3f8fd" d="M46 134c12-5 26-7 38-7-3 8-18 13-40 14z"/><path fill="#c5302b" d="M399 124c-10-3-20-3-28-2 4 9 18 13 29 12z"/>
    <path fill="#22272e" d="M39 168l2 14 6 5h34l3-17zM160 176h120l-2 11H163zM358 170h43l-3 10-8 7h-30z"/>
    <circle cx="120" cy="178" r="40" fill="#17191d"/><circle cx="320" cy="178" r="40" fill="#17191d"/>
    <use href="#wheel" x="85" y="143" width="70" height="70"/><use href="#wheel" x="285" y="143" width="70" height="70"/>`,
  mpv: `
    <ellipse cx="220" cy="212" rx="194" ry="9" fill="#000" opacity=".13"/>
    <path fill="currentColor" d="M34 174c-4-16-1-34 10-44 20-12 44-18 64-22 28-26 56-41 92-43 60-3 124-2 160 4 20 4 32 24 38 50 6 12 8 36 4 56l-8 12H40z"/>
    <path fill="#000" opacity=".16" d="M32 169c60 6 306 6 371 0l-2 10-8 8H40z"/>
    <path fill="#fff" opacity=".28" d="M46 131c22-10 44-16 66-19 90-6 210-6 284 2l2 8c-100-8-262-6-358 14z"/>
    <path fill="#232a33" d="M124 106c24-19 46-31 74-32l14 0-4 32zM218 74h64v32h-68zM290 74c28 0 56 1 66 4 12 5 18 16 22 28h-88z"/>
    <path fill="#fff" opacity=".16" d="M164 106l28-30 13-1-27 31zM240 106l-6-32h14l8 32z"/>
    <path stroke="#000" stroke-opacity=".22" stroke-width="1.6" fill="none" d="M211 108c3 26 2 54-2 74M128 110c-2 24 0 48 8 68M286 108v56M214 122h170"/>
    <path stroke="#000" stroke-opacity=".35" stroke-width="3" stroke-linecap="round" d="M184 129h15M226 129h15"/>
    <path fill="#f3f8fd" d="M42 138c12-6 24-9 36-9-4 9-18 14-38 15z"/><path fill="#c5302b" d="M402 118c-7-1-12-1-16 0 1 14 8 24 18 28z"/>
    <path fill="#22272e" d="M33 172l2 10 6 5h38l3-13zM156 178h134l-2 9H160zM364 174h39l-8 13h-32z"/>
    <circle cx="114" cy="180" r="36" fill="#17191d"/><circle cx="328" cy="180" r="36" fill="#17191d"/>
    <use href="#wheel" x="83" y="149" width="62" height="62"/><use href="#wheel" x="297" y="149" width="62" height="62"/>`,
  hatch: `
    <ellipse cx="220" cy="211" rx="172" ry="9" fill="#000" opacity=".13"/>
    <path fill="currentColor" d="M58 174c-5-14-4-32 8-42 20-12 48-17 74-20 24-26 50-44 90-46 50-2 84 6 106 20 16 10 26 24 32 38 14 5 18 16 18 28 0 12-2 22-5 28l-7 7H64z"/>
    <path fill="#000" opacity=".16" d="M56 169c50 6 270 6 328 0l-3 10-7 8H64z"/>
    <path fill="#fff" opacity=".28" d="M68 133c24-10 48-15 76-18 80-5 160-4 224 8l10 6c-90-10-230-10-316 10z"/>
    <path fill="#232a33" d="M156 111c20-19 42-33 74-35l8 0v34zM246 76c34 0 62 5 80 16 8 5 14 11 19 19l-99-1z"/>
    <path fill="#fff" opacity=".16" d="M190 110l28-32 13-2-26 34zM264 110l-8-34 14 1 10 33z"/>
    <path stroke="#000" stroke-opacity=".22" stroke-width="1.6" fill="none" d="M242 112c3 24 2 50-4 70M152 114c-4 24 0 48 6 66M330 114c-4 18-12 30-24 38"/>
    <path stroke="#000" stroke-opacity=".35" stroke-width="3" stroke-linecap="round" d="M214 128h15M292 128h15"/>
    <path fill="#f3f8fd" d="M64 142c10-6 24-9 36-9-4 9-18 14-38 15z"/><path fill="#c5302b" d="M383 134c-12-4-22-4-30-2 5 9 18 13 32 13z"/>
    <path fill="#22272e" d="M57 173l2 9 6 5h26l3-13zM166 178h104l-2 9H170zM346 173h37l-8 14h-28z"/>
    <circle cx="126" cy="180" r="37" fill="#17191d"/><circle cx="308" cy="180" r="37" fill="#17191d"/>
    <use href="#wheel" x="94" y="148" width="64" height="64"/><use href="#wheel" x="276" y="148" width="64" height="64"/>`,
}

export type CarForm = keyof typeof forms

/** Draws a car at the given width, in its own proportions. */
export const car = (form: CarForm, color: string, x: number, y: number, width: number) =>
  `<svg x="${x}" y="${y}" width="${width}" height="${(width * 168) / 392}" viewBox="24 56 392 168" color="${color}"><defs>${wheel}</defs>${forms[form]}</svg>`
