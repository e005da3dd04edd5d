import { RouteCommander } from '~/page-framework/router/RouteCommander';

/** What the notices are about that help to place a task. They close with the editor. */
export const ASKED_PLACE = 'place to bind';

/** The editor was opened to place an existing task on a sheet. */
export const BindTaskMode = {
  getBindTaskId: (): string | undefined => RouteCommander.getKey('bind-task'),
  isBindMode: (): boolean => Boolean(BindTaskMode.getBindTaskId()),
};
