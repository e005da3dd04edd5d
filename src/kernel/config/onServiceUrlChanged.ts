import { AppConfig } from './AppConfig';
import { UseConfig } from './UseConfig';

/** Calls `listener` with the main server's address whenever another configuration is applied, but not at the start. */
export function onServiceUrlChanged(listener: (serviceUrl: string) => void): void {
  UseConfig.on(({ useNew }) => {
    if (useNew) listener(AppConfig.server.serviceUrl);
  });
}
