import { platform } from '../base/platform';
import { clone } from '../values/objects/clone';
import type { Configuration } from './Configuration';

/** Sections that modules read without checking that they exist. */
const DEFAULTS = {
  server: {},
  client: {},
  fileApi: { enable: false },
  features: { categoryForce: false },
  serverBuild: { enable: false },
  subnet: {},
  metrics: {},
  diagnostic: {},
  push: {},
  scheme: {},
  dev: {},
  geolocation: {},
  reportType: {},
  reportSettings: {},
  techSupport: {},
  appUrl: {},
  certificate: {},
  languages: { ru: true, en: true },
  requiredPackages: [],
  hiddenPages: [],
  hiddenBlocks: {},
};

/** This version of the web view loses the data stored for offline work. */
const WEB_VIEW_WITHOUT_OFFLINE = '42.0.2311.129';

/** Fills in the sections that a configuration lacks, in place. */
export function processMyConfig(
  config: Partial<Configuration>,
  { isNative, userAgent } = { isNative: platform.isNative, userAgent: navigator.userAgent },
): Configuration {
  const sections = config as Record<string, unknown>;
  for (const [name, section] of Object.entries(DEFAULTS)) {
    if (typeof sections[name] !== 'object' || !sections[name]) sections[name] = clone(section);
  }
  const filled = config as Configuration;
  if (isNative && userAgent.includes(WEB_VIEW_WITHOUT_OFFLINE)) filled.features.offline = false;
  return filled;
}
