export const LocationConsts = {
  MAX_RETRY_GET_GEO_COORDINATES_TRIES: 1,
  /** Milliseconds for one question to the device. */
  DEFAULT_READ_LOCATION_TIMEOUT: 5000,
} as const;
