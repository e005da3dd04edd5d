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
  /** Names what is changed to the user if the change is lost. Commands that an older version of the app has stored lack it. */
  title?: string;
  /** When the user entered the values, and what he saw there before. Missing like `title`. */
  entered?: { date: number; seen: Readonly<Record<string, unknown>> };
  data: StreamCommand;
  /** The session of the user who gave the command. */
  params: { headers: Record<string, string> };
}
