import { Fragment, type ReactNode, useEffect, useState } from 'react';
import { onEvents } from '~/kernel/base/onEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';

/** Draws its children anew at logout: a screen that stays mounted would keep the user's data in its state and its last props. */
export function PerSession({ children }: { children: ReactNode }) {
  const [session, setSession] = useState(0);
  useEffect(() => onEvents(CalverinEvents.onLogout, () => setSession((former) => former + 1)), []);
  return <Fragment key={session}>{children}</Fragment>;
}
