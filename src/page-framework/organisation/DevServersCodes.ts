import { deployment } from '~/kernel/config/deployment';

const { codes, byWebUrl, byId } = deployment.development;

/** The configuration codes of the development environments. */
export const DevServersCodes = codes;
export const DevServersCodesByWebUrl = byWebUrl;
export const DevServersCodesById = byId;
