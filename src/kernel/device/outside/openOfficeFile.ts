import { AppConfig } from '../../config/AppConfig';
import { FileUtils } from '../files/FileUtils';
import { openWindow } from './openWindow';

const OFFICE_EXTENSIONS: readonly string[] = ['doc', 'docx', 'xls', 'xlsx', 'pdf'];

export const isOfficeFile = (name: string): boolean => OFFICE_EXTENSIONS.includes(FileUtils.getExtension(name));

/** The address at which the deployment's online viewer shows a document; without a viewer, that of the file itself. */
export function toOfficeViewerUrl(url: string, parameters: Readonly<Record<string, string>> = {}): string {
  const { officeViewerUrl: viewer } = AppConfig;
  if (!viewer) return url;
  const query = Object.entries({ url, ...parameters }).map(([name, value]) => `${name}=${encodeURIComponent(value)}`);
  return `${viewer}${viewer.includes('?') ? '&' : '?'}${query.join('&')}`;
}

export const openOfficeFile = (url: string): void => void openWindow(toOfficeViewerUrl(url));
