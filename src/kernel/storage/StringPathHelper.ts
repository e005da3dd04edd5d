import { AppConfig } from '../config/AppConfig';

/** An address of the file storage without the server's name, so that it can name a file on the device. */
export class StringPathHelper {
  constructor(private readonly address: string) {}

  getRelative(): string {
    const storage = AppConfig.server.storageUrl.replace(/\/*$/, '/');
    return this.address.startsWith(storage) ? this.address.slice(storage.length) : this.address;
  }
}
