import { makeLogger } from '../base/makeLogger';
import { AppConfig } from '../config/AppConfig';
import { isPositionAllowed } from '../ports/isPositionAllowed';
import { NumberUtils } from '../values/NumberUtils';
import { ExifReader } from './ExifReader';
import { FileUtils } from './files/FileUtils';
import { GeolocationBridge } from './GeolocationBridge';
import { LocationConsts } from './LocationConsts';

/** In decimal degrees; null when unknown. */
export interface Position {
  latitude: number | null;
  longitude: number | null;
}

const { DEFAULT_READ_LOCATION_TIMEOUT, MAX_RETRY_GET_GEO_COORDINATES_TRIES } = LocationConsts;

const logger = makeLogger('geolocation');

const toCoordinate = (value: unknown) => (NumberUtils.isNumeric(value) ? parseFloat(String(value)) : null);

const askDevice = (enableHighAccuracy: boolean): Promise<Position> =>
  new Promise((resolve, reject) =>
    GeolocationBridge.getPosition(
      ({ coords }) => resolve(GeolocationUtils.parseCoordinates(coords.latitude, coords.longitude)),
      reject,
      { timeout: DEFAULT_READ_LOCATION_TIMEOUT, ...(enableHighAccuracy && { enableHighAccuracy }) },
    ),
  );

/** Where the user is, and where a picture was taken. */
export const GeolocationUtils = {
  /** Never rejects: a file that cannot be read has no position. */
  async getLocationFromImage(picture: Blob): Promise<Position> {
    const place = await ExifReader.readPlace(picture).catch((failure: unknown) => {
      logger.warn('a picture has no readable tags', failure);
      return undefined;
    });
    return GeolocationUtils.parseCoordinates(place?.latitude, place?.longitude);
  },

  /** Never settles without a position service: ask `canReadLocationFromDevice` first. */
  async getLocationFromDevice(): Promise<Position> {
    for (let retries = MAX_RETRY_GET_GEO_COORDINATES_TRIES; ; retries--) {
      try {
        return await askDevice(retries === MAX_RETRY_GET_GEO_COORDINATES_TRIES);
      } catch (failure) {
        if (!retries) throw failure;
      }
    }
  },

  /** Writes the place from a picture's own tags into the target. Never rejects. */
  async addGeolocationFromImage(target: Partial<Position>, file: Blob): Promise<void> {
    if (!FileUtils.fileIsImage(file) || !GeolocationUtils.isGeolocationEnabled()) return;
    Object.assign(target, await GeolocationUtils.getLocationFromImage(file));
  },

  isGeolocationEnabled: (): boolean => Boolean(AppConfig.features.geolocation) && isPositionAllowed(),

  isSupported: (): boolean => GeolocationBridge.isLocationSupported(),

  canReadLocationFromDevice: (): boolean => GeolocationUtils.isGeolocationEnabled() && GeolocationUtils.isSupported(),

  /** Writes the device's position into the target, which stays as it is when there is none. Never rejects. */
  async addGeolocationFromDevice(target: { latitude?: number | null; longitude?: number | null }): Promise<void> {
    if (!GeolocationUtils.canReadLocationFromDevice()) return;
    try {
      Object.assign(target, await GeolocationUtils.getLocationFromDevice());
    } catch (failure) {
      GeolocationUtils.showLocationError(failure as GeolocationPositionError);
    }
  },

  showLocationError({ code, message }: Pick<GeolocationPositionError, 'code' | 'message'>): void {
    logger.error(`location error: code: ${code}, message: ${message}`);
  },

  parseCoordinates: (latitude: unknown, longitude: unknown): Position => ({
    latitude: toCoordinate(latitude),
    longitude: toCoordinate(longitude),
  }),
};
