/** The body with which the main server answers the older endpoints; code 0 is success. */
export interface ServerEnvelope {
  code?: number | string | null;
  message?: string | null;
  time?: number | null;
  response?: unknown;
}

/** The result of a request, successful or not. The type of `response` is not checked at run time. */
export interface HttpResult<Response = unknown> {
  /** The HTTP status, 0 when no answer came. */
  clientCode?: number;
  error: boolean;
  /** Ready to show, or a translation key. */
  message: string | null;
  /** After a failure, whatever could be parsed of the body. */
  response: Response | null;
  /** The server's result code, or one of ours: 1000 unreadable or no answer, 1001 empty, 1002 no request. */
  code?: number | string | null;
  time: number | null;
}

/** The raw HTTP response, passed to callbacks after the `HttpResult`. */
export interface HttpAnswer {
  /** 0 when no answer came. */
  status: number;
  statusText: string;
  responseText: string;
}
