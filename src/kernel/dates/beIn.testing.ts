import { cdp } from 'vitest/browser';

/** Moves the browser to a time zone, or back to its own if there is no name. */
export async function beIn(timezoneId: string): Promise<void> {
  await cdp().send('Emulation.setTimezoneOverride', { timezoneId });
}
