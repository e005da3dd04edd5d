import type { Configuration } from './Configuration';
import { localDeployment } from './localDeployment';

/** The servers, keys, links and hosts of one deployment. The build takes them from `deployment.json`. */
export interface Deployment {
  /** Merged over the built-in configuration. */
  config: Partial<Configuration>;
  /** The app's identifier in the stores. */
  packageId: string;
  hosts: {
    /** The one web host that serves all organisations. */
    common: string;
    /** The domain under which organisations have their subdomains. */
    operator: string;
    /** This host and its subdomains are development hosts. */
    development: string;
  };
  /** Publishes the configurations of the organisations. */
  configServer: {
    /** Ends in "/config/". */
    address: string;
    /** In base64. Requests carry a digest of it. */
    key: string;
    /** Appended to an organisation's code before it is encoded as a file name. Must match the server's. */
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
