import { FileUtils } from './FileUtils';
import { NativeFilePathConverter } from './NativeFilePathConverter';

/** The address under which the page can show a file of the phone, whatever its name. */
export const toPageAddress = (path?: string): string => NativeFilePathConverter.convert(FileUtils.getEncodedPath(path));
