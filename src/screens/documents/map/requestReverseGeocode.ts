import { AppConfig } from '~/kernel/config/AppConfig';
import { currentLanguage } from '~/kernel/ports/currentLanguage';
import { Http } from '~/server/older/Http';
import type { HttpResult } from '~/server/older/HttpResult';

type Answer = HttpResult<{ results?: { formatted_address?: string }[] }>;

/** Resolves with the address of a place, or with an empty text if the service does not know or cannot be asked. */
export function requestReverseGeocode(latitude: number, longitude: number): Promise<string> {
  const { geocoderUrl, apiKey = '' } = AppConfig.geolocation;
  if (!geocoderUrl) return Promise.resolve('');
  const query = new URLSearchParams({ latlng: `${latitude},${longitude}`, language: currentLanguage(), key: apiKey });
  return new Promise((resolve) =>
    Http.get(`${geocoderUrl}/maps/api/geocode/json?${query}`, { dataType: 'json' })
      .done(({ response }: Answer) => resolve(response?.results?.[0]?.formatted_address ?? ''))
      .fail(() => resolve('')),
  );
}
