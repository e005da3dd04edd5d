export interface PositionSettings {
  latitude?: number;
  longitude?: number;
  /** How long each answer takes. */
  delayMs?: number;
  /** The user does not let the app know. */
  isRefused?: boolean;
}

/** The building site of the sample. */
const SITE = { latitude: 55.7512, longitude: 37.6184 };
const REFUSED = { code: 1, message: 'User denied Geolocation' };
const TIMEOUT = { code: 3, message: 'Timeout expired' };

/** The phone's position. Its settings can be changed at any time. */
export class LocalPosition {
  constructor(public settings: PositionSettings = {}) {}

  getCurrentPosition(
    onSuccess: (position: { coords: { latitude: number; longitude: number } }) => void,
    onFail?: ((error: typeof REFUSED) => void) | null,
    { timeout = Infinity }: PositionOptions = {},
  ): void {
    const { delayMs = 0, isRefused, ...place } = this.settings;
    setTimeout(
      () => {
        if (isRefused) onFail?.(REFUSED);
        else if (delayMs > timeout) onFail?.(TIMEOUT);
        else onSuccess({ coords: { ...SITE, ...place } });
      },
      Math.min(delayMs, timeout),
    );
  }
}
