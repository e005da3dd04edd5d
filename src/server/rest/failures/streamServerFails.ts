import type { ServerCode } from '../codes/ServerCodes';

/** The codes of refusals that resending the command cannot fix. */
const FINAL_CODES = new Set<ServerCode>([
  105, 118, 123, 127, 129, 135, 139, 144, 146, 153, 154, 155, 156, 158, 161, 162, 166, 188, 192,
]);

/** Calls back with whether the command stream should drop a command that the server has refused. */
export function streamServerFails(code: ServerCode, _command: unknown, callback: (isDropped: boolean) => void): void {
  callback(FINAL_CODES.has(code));
}
