import { Helper } from '../Helper';

/** The position service of the web view. */
export class GeolocationBridgeClass {
  private service: Geolocation | undefined;

  /** On a phone, its plugin has put the service in place when the start has ended. */
  install(): void {
    Helper.onStartEnd(() => (this.service = navigator.geolocation));
  }

  isLocationSupported(): boolean {
    return Boolean(this.service);
  }

  /** Calls back neither way without a service. */
  getPosition(
    onSuccess: PositionCallback,
    onFail?: PositionErrorCallback | null,
    options?: Readonly<PositionOptions>,
  ): void {
    this.service?.getCurrentPosition(onSuccess, onFail, options);
  }

  /** Lets the phone show its question. */
  askPermission(): void {
    this.getPosition(
      () => {},
      () => {},
      {},
    );
  }
}

export const GeolocationBridge = new GeolocationBridgeClass();
