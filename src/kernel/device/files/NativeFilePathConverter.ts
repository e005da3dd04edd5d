import { makeLogger } from '../../base/makeLogger';

const logger = makeLogger('native-file-path-converter');

export const NativeFilePathConverter = {
  /** The address under which the page can show a file: some web views don't load native addresses. */
  convert(path: string): string {
    try {
      return globalThis.phoneBridge?.toPageAddress?.(path) ?? path;
    } catch (failure) {
      logger.error('convert', failure);
      return '';
    }
  },
};
