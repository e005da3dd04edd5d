import { busEvent, eventTable } from '../eventTable';

type Rows = readonly { id: string }[];

/** The download of the phone's copy, by entity type. */
export const BackgroundDownloaderEvents = eventTable('background-downloader', {
  onLoadStart: busEvent<[type: string]>(),
  onLoadDone: busEvent<[type: string]>(),
  onLoadFail: busEvent<[type: string]>(),
  onLoadByPath: busEvent<[type: string, rows: Rows, path: string | readonly string[]]>(),
  onLoadByIds: busEvent<[type: string, rows: Rows, ids: readonly string[]]>(),
});
