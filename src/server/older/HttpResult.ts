/** The body with which the main server answers the older endpoints; code 0 is success. */
export interface ServerEnvelope {
  code?: number | string | null;
  message?: string | null;
  time?: number | null;
  response?: unknown;
}

/** What both outcomes of a request carry. The type of `response` is the caller's claim about the server. */
export interface HttpResult<Response = unknown> {
  /** The HTTP status, 0 when no answer came. */
  clientCode?: number;
  error: boolean;
  /** Ready to show, or a translation key. */
  message: string | null;
  /** Of a refusal: whatever could be read. */
  response: Response | null;
  /** The server's result code, or one of ours: 1000 unreadable or no answer, 1001 empty, 1002 no request. */
  code?: number | string | null;
  time: number | null;
}

/** What came back on the line; the second value of every outcome. */
export interface HttpAnswer {
  /** 0 when no answer came. */
  status: number;
  statusText: string;
  responseText: string;
}
