import { flightMode } from './flightMode';
import { haltPage } from './haltPage';
import { LocalPhone, type PhoneSettings } from './LocalPhone';
import { make } from './make';
import { watchStorage } from './watchStorage';
import { openPanel } from './openPanel';
import { readPanelSettings } from './PanelSettings';

declare global {
  /** The phone that the page runs on, for tests and the console. */
  var localPhone: LocalPhone | undefined;
}

/** The key in `sessionStorage` of the settings for the next start, as JSON. */
const SETTINGS_KEY = 'local-phone';
/** Like a real phone, this one hides the splash screen after a timeout if the app has not. */
const SPLASH_MS = 3000;
const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_0 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148';
const SPLASH = 'position: fixed; inset: 0; background: #606472; pointer-events: none; z-index: 99999';

const settings = JSON.parse(sessionStorage.getItem(SETTINGS_KEY) ?? '{}') as PhoneSettings;
sessionStorage.removeItem(SETTINGS_KEY);
const { isIOS, packages } = readPanelSettings();
if (isIOS) Object.defineProperty(navigator, 'userAgent', { value: IPHONE });
flightMode.install();
const phone = new LocalPhone({ packages, ...settings, onStop: haltPage });
phone.storage = watchStorage(phone.faults);
globalThis.localPhone = phone;
globalThis.phoneBridge = phone;
Object.defineProperty(navigator, 'geolocation', { value: phone.position });
document.body.append(make('div', { id: 'phone-splash', style: SPLASH }));
setTimeout(phone.splashScreen.hide, SPLASH_MS);
// Tests open the page with "?phone", and have the phone's methods.
if (new URLSearchParams(location.search).get('phone') !== '') openPanel(phone);
