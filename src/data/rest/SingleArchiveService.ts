import { RestService } from '~/server/rest/RestService';
import { ArchiveServiceClass } from './ArchiveServiceClass';

/** The archive of the main server. */
export const SingleArchiveService = new ArchiveServiceClass(new RestService());
