import type { Space } from './state/Space.ts';
import { memoryState } from './state/spaceState.ts';

export interface Mail {
  to: string;
  link: string;
}

export const mails = memoryState((): Mail[] => []);

/** Sends nothing: the link is printed to the console, and tests read it at "/faults". */
export function sendMail(space: Space, mail: Mail): void {
  mails(space).push(mail);
  console.log(`A mail to ${mail.to}: ${mail.link}`);
}
