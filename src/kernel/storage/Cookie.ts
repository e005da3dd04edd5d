import { makeLogger } from '../base/makeLogger';
import { decodeEscapes } from '../text/decodeEscapes';

interface CookiePlace {
  domain?: string;
  path?: string;
}

export interface CookieOptions extends CookiePlace {
  /** The lifetime in seconds, or the expiry as a date or a formatted string. */
  expires?: number | string | Date;
  secure?: boolean;
  json?: boolean;
}

const ATTRIBUTE_NAMES = /^(?:expires|max-age|path|domain|secure)$/i;

const logger = makeLogger('cookie');

function expiryPart(expires: CookieOptions['expires']): string {
  if (expires === Infinity) return '; expires=Fri, 31 Dec 9999 23:59:59 GMT';
  if (typeof expires === 'number') return `; max-age=${expires}`;
  if (!expires) return '';
  return `; expires=${typeof expires === 'string' ? expires : expires.toUTCString()}`;
}

const placePart = ({ domain, path }: CookiePlace) =>
  (domain ? `; domain=${domain}` : '') + (path ? `; path=${path}` : '');

function find(name: string): string | undefined {
  const start = `${encodeURIComponent(name)}=`;
  return document.cookie
    .split('; ')
    .find((cookie) => cookie.startsWith(start))
    ?.slice(start.length);
}

/** The cookies of the document. */
export const Cookie = {
  set(name: string, value: unknown, options: CookieOptions = {}): boolean {
    if (!name || ATTRIBUTE_NAMES.test(name)) return false;
    const text = encodeURIComponent(options.json ? JSON.stringify(value) : String(value));
    const secure = options.secure ? '; secure' : '';
    document.cookie = `${encodeURIComponent(name)}=${text}${expiryPart(options.expires)}${placePart(options)}${secure}`;
    return true;
  },

  get<T = string>(name: string, { json = false }: { json?: boolean } = {}): T | string | null {
    const text = decodeEscapes(find(name) ?? '');
    if (!text) return null;
    if (!json) return text;
    try {
      return JSON.parse(text) as T;
    } catch (failure) {
      logger.error("cant' parse cookie item", failure);
      return text;
    }
  },

  remove(name: string, place: CookiePlace = {}): boolean {
    if (!Cookie.has(name)) return false;
    document.cookie = `${encodeURIComponent(name)}=; expires=Thu, 01 Jan 1970 00:00:00 GMT${placePart(place)}`;
    return !Cookie.has(name);
  },

  has: (name: string) => find(name) !== undefined,
};
