import { useState } from 'react';

type Ids = readonly string[];

/** The ids of the uploads to look for: those that were started here, and all that `startedElsewhere` has ever named. */
export function useUploadIds(startedElsewhere: Ids = []) {
  const [ids, setIds] = useState<Ids>([]);
  const [seen, setSeen] = useState('');
  const track = (started: Ids) => setIds((known) => [...new Set([...known, ...started])]);
  const named = startedElsewhere.join();
  // Not in an effect: the row of a file that is being replaced would show for a moment.
  if (named !== seen) {
    setSeen(named);
    track(startedElsewhere);
  }
  return { ids, track, forget: (id: string) => setIds((known) => known.filter((other) => other !== id)) };
}
