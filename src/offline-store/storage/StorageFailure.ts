import { ClientException } from '~/kernel/base/ClientException';

/** A stored value could not be read or written. `code` is one of `FileCodes`, or of the store itself. */
export class StorageFailure extends ClientException {
  constructor(
    message: string,
    readonly code: number,
  ) {
    super(message);
  }
}
