import { Fragment, type ReactNode, useEffect, useState } from 'react';
import { onEvents } from '~/kernel/base/onEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';

/** Draws its children anew at logout, so that a mounted screen keeps no data of the user. */
export function PerSession({ children }: { children: ReactNode }) {
  const [session, setSession] = useState(0);
  useEffect(() => onEvents(CalverinEvents.onLogout, () => setSession((former) => former + 1)), []);
  return <Fragment key={session}>{children}</Fragment>;
}
