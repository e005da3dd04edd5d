import { clone } from '../values/objects/clone';
import type { Configuration } from './Configuration';
import { deployment } from './deployment';
import { mergeConfig } from './mergeConfig';

/** The configuration that the build carries, made anew at each call. */
export function builtInConfig(): Partial<Configuration> {
  const config: Partial<Configuration> = {
    fileApi: { root: 'Tarnell', enable: true },
    maxAttachmentSize: 50,
    maxDocumentSize: 100,
    subVersion: '',
    features: {
      canRegister: true,
      offline: true,
      loodsman: false,
      wwwLocationDb: true,
      taskCreateDict: true,
      taskCreateEmpty: true,
      importUsers: false,
      canCreateRootProject: false,
      geolocation: true,
      categoryForce: false,
      certificateCheck: true,
      restore: true,
      shortTaskCreate: true,
      twoFactorAuthentication: false,
    },
    serverBuild: { minor: 3, major: 14, build: 'x' },
  };
  mergeConfig(config, clone(deployment.config));
  return config;
}
