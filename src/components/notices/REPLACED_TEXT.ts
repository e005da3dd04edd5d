import { UNTIL_CLOSED } from '~/kernel/ports/notify';

/**
 * The options of a notice that holds a text in whose place a colleague has entered another one. The user may want to add it to that. Nobody
 * else has it, and he may be away from his desk. Close the notice at the logout.
 */
export const REPLACED_TEXT = { ...UNTIL_CLOSED, about: 'replaced text' };
