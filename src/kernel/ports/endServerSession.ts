import { port } from './port';

export const endServerSession = port((): Promise<unknown> => Promise.resolve());
