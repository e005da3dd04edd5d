import { createContext } from 'react';

/** The place that the dialog around a form has for its status, if any. */
export const StatusSlot = createContext<HTMLElement | null>(null);
