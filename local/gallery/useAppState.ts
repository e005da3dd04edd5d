import { useReducer, useEffect } from 'react';
import { Broadcast } from '~/kernel/base/Broadcast';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { ConfigProcessingEvents } from '~/vocabulary/events/ConfigProcessingEvents';
import { TranslateEvents } from '~/vocabulary/events/TranslateEvents';

const NAMESPACE = '.gallery';
const EVENTS = [
  TranslateEvents.onLangSet,
  ConfigProcessingEvents._onDone,
  CalverinEvents.onLogin,
  CalverinEvents.onLogout,
];

/** Draws the page anew when the language, the configuration or the user changes. */
export function useAppState(): void {
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    Broadcast.on(EVENTS, NAMESPACE, () => {
      redraw();
    });
    return () => void Broadcast.off(NAMESPACE);
  }, []);
}
