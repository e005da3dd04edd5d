import type { RequestFailure } from '~/server/rest/failures/RequestFailure';
import { RequestUtils } from '~/server/rest/RequestUtils';

/** The codes of a failed upload that the queue must know. A transfer of the phone puts "u" before its code. */
export const UploadCodes = {
  /** The server has the file already. */
  duplicate: 192,
  /** The task is deleted. */
  taskDeleted: 144,
  /** The phone has lost the file. */
  noFile: 'u1',
  /** The phone's transfer got no usable answer. */
  noAnswer: 'u3',
} as const;

const FIRST_SERVER_CODE = 101;

/** The code of a failure. A server's code is the same however the file was sent. */
export function codeOf(failure: unknown): string | number | undefined {
  const { code } = (failure ?? {}) as { code?: string | number };
  const serverCode = Number(String(code).replace(/^u/, ''));
  return serverCode >= FIRST_SERVER_CODE ? serverCode : code;
}

/** Whether the server has decided against the file, so that a later attempt will fare no better. */
export function isRefusal(failure: unknown): boolean {
  if (!failure || RequestUtils.isLostConnectionError(failure) || codeOf(failure) === UploadCodes.noAnswer) return false;
  const { status } = failure as RequestFailure;
  const { isBusyStatus, isServerErrorStatus, isUnauthorizedStatus } = RequestUtils;
  return ![isBusyStatus, isServerErrorStatus, isUnauthorizedStatus].some((isTemporary) => isTemporary(status));
}
