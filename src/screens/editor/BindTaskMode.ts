import { RouteCommander } from '~/page-framework/router/RouteCommander';

/** The editor was opened to place an existing task on a sheet. */
export const BindTaskMode = {
  getBindTaskId: (): string | undefined => RouteCommander.getKey('bind-task'),
  isBindMode: (): boolean => Boolean(BindTaskMode.getBindTaskId()),
};
