import { Overflow } from './Overflow';

/**
 * The cover of a form whose fields are saved one by one. It comes only when the server is slow, and leaves the focus in the
 * field that the user has gone on to.
 */
export const makeSavingCover = (): Overflow => new Overflow(undefined, { className: 'kv-overflow-late', focus: false });
