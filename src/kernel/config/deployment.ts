import type { Configuration } from './Configuration';
import { localDeployment } from './localDeployment';

/** What one deployment brings: its servers, keys, links and hosts. The build takes it from `deployment.json`. */
export interface Deployment {
  /** Laid over the built-in configuration. */
  config: Partial<Configuration>;
  /** The app's identifier in the stores. */
  packageId: string;
  hosts: {
    /** The one web host that serves all organisations. */
    common: string;
    /** Organisations have hosts below it. */
    operator: string;
    /** Development hosts are this one and those below it. */
    development: string;
  };
  /** Publishes the configurations of the organisations. */
  configServer: {
    /** Ends in "/config/". */
    address: string;
    /** Base64; requests carry a proof made from it. */
    key: string;
    /** Shared with the server: the last letters of every file name. */
    fileSuffix: string;
  };
  /** Configurations that development hosts and builds take: their codes by name, web host and configuration id. */
  development: {
    codes: { DEV_Z?: string; DEV_S?: string; DEV_I?: string; DEV?: string };
    byWebUrl: Record<string, string>;
    byId: Record<string, string>;
  };
}

export const deployment: Deployment = __DEPLOYMENT__ ?? localDeployment(location);
