import type { Suspend } from '~/kernel/base/Suspend';
import { AppConfig } from '~/kernel/config/AppConfig';
import { isEmpty } from '~/kernel/values/objects/isEmpty';
import { AuthorizedHttp } from '~/server/older/AuthorizedHttp';

export interface TypedReportOptions {
  reportType?: string;
  reportTemplate?: { type?: string; templateId?: string; name?: string };
  /** The task that gets the report as a file. Nobody is sent a mail then. */
  attachTo?: string;
  filters?: object;
}

/** The configuration may change while the app runs. */
const addressOf = (path: string) => AppConfig.server.serviceUrl + path;

/** Requests about projects that only the server's older interface takes. */
export const ProjectService = {
  cloneItem: (sourceId: string, destinationId: string): Suspend =>
    AuthorizedHttp.post(addressOf('/project/copy'), { destination: [destinationId], source: [sourceId] }),

  addUserToGroup: (groupId: string, userId: string): Suspend =>
    AuthorizedHttp.post(addressOf(`/group/${groupId}/user/${userId}`), null),

  removeUser: (groupId: string, userId: string): Suspend =>
    AuthorizedHttp.remove(addressOf(`/group/${groupId}/user/${userId}`)),

  getReportTypes: (projectId: string): Suspend => AuthorizedHttp.get(addressOf(`/report/types/${projectId}`)),

  createReportByType(projectId: string, tasks: readonly string[], options: TypedReportOptions = {}): Suspend {
    const { reportType = 'default', reportTemplate = {}, attachTo, filters } = options;
    const { type, templateId, name } = reportTemplate;
    const path = AppConfig.features.taskReportType
      ? `${AppConfig.server.reportTypeServiceUrl ?? ''}/report/${reportType}/${projectId}`
      : `/report/${projectId}`;
    return AuthorizedHttp.post(addressOf(path), {
      ...{ remarks: tasks, type, templateId, name },
      ...(!isEmpty(filters) && { filters }),
      ...(attachTo && { attachToTasks: [attachTo], notifyByEmail: false }),
    });
  },
};
