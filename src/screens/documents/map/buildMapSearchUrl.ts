import { AppConfig } from '~/kernel/config/AppConfig';

/** The maps service's page for a place. Undefined if the deployment names no service. */
export function buildMapSearchUrl(latitude: number, longitude: number): string | undefined {
  const { mapUrl } = AppConfig.geolocation;
  const query = new URLSearchParams({ api: '1', query: `${latitude}, ${longitude}` });
  return mapUrl && `${mapUrl}/maps/search/?${query}`;
}
