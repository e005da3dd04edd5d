/** The result codes of file operations. 1 to 12 are those of the web's file system API. */
export const FileCodes = {
  /** File storage is switched off, as it always is in a browser. */
  NOT_WORKING: -3,
  NOT_INITED: -2,
  UNKNOWN: -1,
  OK: 0,
  NOT_FOUND_ERR: 1,
  SECURITY_ERR: 2,
  ABORT_ERR: 3,
  NOT_READABLE_ERR: 4,
  ENCODING_ERR: 5,
  NO_MODIFICATION_ALLOWED_ERR: 6,
  INVALID_STATE_ERR: 7,
  SYNTAX_ERR: 8,
  INVALID_MODIFICATION_ERR: 9,
  QUOTA_EXCEEDED_ERR: 10,
  TYPE_MISMATCH_ERR: 11,
  PATH_EXISTS_ERR: 12,
} as const;
