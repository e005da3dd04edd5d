import { LoggerClass } from './LoggerClass';

/** A logger without a name. */
export const Logger = new LoggerClass('');
