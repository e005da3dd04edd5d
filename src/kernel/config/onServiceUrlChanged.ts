import { AppConfig } from './AppConfig';
import { UseConfig } from './UseConfig';

/** Hears the main server's address whenever another configuration comes into force; not at the start. */
export function onServiceUrlChanged(listener: (serviceUrl: string) => void): void {
  UseConfig.on(({ useNew }) => {
    if (useNew) listener(AppConfig.server.serviceUrl);
  });
}
