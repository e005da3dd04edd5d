import { deployment } from '~/kernel/config/deployment';

const { codes, byWebUrl, byId } = deployment.development;

/** The codes of the configurations that development environments take. */
export const DevServersCodes = codes;
export const DevServersCodesByWebUrl = byWebUrl;
export const DevServersCodesById = byId;
