declare module '~/vocabulary/payloads' {
  interface Payloads {
    streamQueueItem: StreamQueueItem;
  }
}
/** A change of the older code as the server gets it. */
export interface StreamCommand {
  id: string;
  userId: string | null;
  type: string;
  data: unknown;
}

/** A command that waits for the server. */
export interface StreamQueueItem {
  id: string;
  /** What the command belongs to, such as a task. */
  entryId: string;
  data: StreamCommand;
  /** The session of the user who gave the command. */
  params: { headers: Record<string, string> };
}
