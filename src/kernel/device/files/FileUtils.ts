import { makeLogger } from '../../base/makeLogger';
import { asTyped } from '../../text/asTyped';

const BYTES_IN_MEGABYTE = 1024 * 1024;
const IMAGE_EXTENSIONS: readonly string[] = ['png', 'jpeg', 'jpg'];
/** What the older uploader shows as a picture. */
const IMAGE_ADDRESSES: readonly string[] = ['jpeg', 'jpg', 'gif', 'png', 'bmp', 'icon'];

const logger = makeLogger('file-utils');

export const FileUtils = {
  BYTES_IN_MEGABYTE,
  IMAGE_EXTENSIONS,
  /** What file pickers accept. */
  DEFAULT_FORMATS: [
    '.dwf',
    '.dwg',
    '.pdf',
    '.jpg',
    '.jpeg',
    '.png',
    '.doc',
    '.docx',
    '.xls',
    '.xlsx',
    '.xps',
    '.gif',
    '.mp4',
    '.bmp',
    '.svg',
    '.tiff',
    '.mp3',
  ] as readonly string[],

  /** In lower case and without the dot; '' if the name has no extension. */
  getExtension(path: string): string {
    const extension = path
      .slice(path.lastIndexOf('.') + 1)
      .trim()
      .toLowerCase();
    return path.lastIndexOf('.') > 0 && /^[a-z\d]+$/.test(extension) ? extension : '';
  },

  /** Under its own name, no typed search might find the file. */
  getComposedName: ({ name }: { name: string }): string => asTyped(name),

  getFileName: (path: string): string => path.slice(path.lastIndexOf('/') + 1),

  /** Encodes only the last segment: file names may contain spaces and percent signs. */
  getEncodedPath(path = ''): string {
    const name = FileUtils.getFileName(path);
    const folder = path.slice(0, path.length - name.length);
    try {
      return name ? folder + encodeURIComponent(name) : folder.slice(0, -1);
    } catch {
      return path;
    }
  },

  isImageByFilename: (name: string): boolean => IMAGE_EXTENSIONS.includes(FileUtils.getExtension(name)),

  fileIsImage: (file: { type?: string }): boolean => file.type?.split('/')[0] === 'image',

  uriIsImage: (address: string): boolean => IMAGE_ADDRESSES.includes(FileUtils.getExtension(address)),

  createObjectUrl(blob: Blob): string {
    try {
      return URL.createObjectURL(blob);
    } catch (failure) {
      logger.error('file-utils: error on create object url', failure);
      return '';
    }
  },

  bytesToMegabytes: (bytes: number): number => bytes / BYTES_IN_MEGABYTE,
};
