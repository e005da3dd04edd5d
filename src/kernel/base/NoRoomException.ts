import { ClientException } from './ClientException';

/** The device has no room for a change, which is neither stored nor sent. The message is meant for the user. */
export class NoRoomException extends ClientException {}
