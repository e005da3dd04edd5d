import { Overflow } from './Overflow';

/**
 * The cover for a form whose fields are saved one by one. It appears only when the server is slow, and does not take
 * the focus from the field that the user has moved on to.
 */
export const makeSavingCover = (): Overflow => new Overflow(undefined, { className: 'kv-overflow-late', focus: false });
