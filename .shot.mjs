// node shot.mjs OUTDIR 'JSON [{name,at,as,width,locale,touch,phone,steps:"js async (page)=>{}"}]'
import { chromium, devices } from 'playwright-core';
import { findChromium } from './tools/chromium.mjs';
import { readFileSync, mkdirSync } from 'node:fs';
const base = process.env.URL ?? 'http://localhost:4300/s/main';
const out = process.argv[2]; mkdirSync(out, { recursive: true });
const shots = JSON.parse(readFileSync(process.argv[3], 'utf8'));
const browser = await chromium.launch({ executablePath: findChromium() });
const accounts = [...readFileSync('local/server/sample/accounts.ts','utf8').matchAll(/email: '([^']+)', password: '([^']+)'/g)].map(([, email, password]) => ({ email, password }));
await Promise.all(shots.map(async ({ name, at = '', as = 'orlova', width = 1440, height = 900, locale = 'en', touch, phone, steps }) => {
  const a = accounts.find((x) => x.email.startsWith(as + '@'));
  const user = await (await fetch(base + '/nrs/login', { method: 'POST', body: JSON.stringify({ email: a.email, password: a.password }) })).json();
  const context = await browser.newContext({ ...(phone ? devices['Pixel 7'] : { viewport: { width, height }, hasTouch: touch }), locale: locale === 'ru' ? 'ru-RU' : 'en-US' });
  const page = await context.newPage();
  page.on('pageerror', (e) => console.log(name, 'EXC', String(e).slice(0, 300)));
  page.on('console', (m) => m.type() === 'error' && console.log(name, 'ERR', m.text().slice(0, 200)));
  await page.addInitScript((u) => { if (!localStorage.getItem('kv-user')) { localStorage.setItem('kv-user', JSON.stringify({ val: u })); localStorage.setItem('kv-isOpenOnboardingSchedule', JSON.stringify({ val: false })); } }, user);
  await page.goto(`${base}/${phone ? '?phone' : ''}${at}`);
  try {
    await page.waitForFunction(() => !document.body.innerText.match(/^(Tarnell\s*)?(Loading|Загрузка)/) , undefined, { timeout: 90000 }); await page.waitForTimeout(+(process.env.WAIT ?? 9000));
    if (steps) await (new (Object.getPrototypeOf(async () => {}).constructor)('page', steps))(page);
    await page.waitForTimeout(800);
  } catch (e) { console.log(name, 'STEP', String(e).slice(0, 300)); }
  await page.screenshot({ path: `${out}/${name}.png` });
  await context.close();
}));
await browser.close();
