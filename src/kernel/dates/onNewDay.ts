import type { Release } from '../base/Release';
import { midnight } from './midnight';

const CHECK_EVERY_MS = 60_000;

/** For what depends on today's date. After the device has slept, the change is noticed within a minute. */
export function onNewDay(onChange: () => void): Release {
  let today = midnight(null);
  const timer = setInterval(() => {
    if (today === midnight(null)) return;
    today = midnight(null);
    onChange();
  }, CHECK_EVERY_MS);
  return () => clearInterval(timer);
}
