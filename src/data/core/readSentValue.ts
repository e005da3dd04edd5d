import type { Field } from './fields';

/** Reads a value of a server event. Texts come bare and all else as JSON text, so only the field tells 1.10 from "1.10". */
export function readSentValue(sent: unknown, field?: Field): unknown {
  if (typeof sent !== 'string') return sent;
  try {
    const value: unknown = JSON.parse(sent);
    return field?.kind === 'text' && value !== null && typeof value !== 'string' ? sent : value;
  } catch {
    return sent;
  }
}
