import type { ServiceIdentifier } from 'inversify';
import { DiContainer } from './DiContainer';

/** Gives what is bound under an identifier, or throws. */
export const useInject = <T>(id: ServiceIdentifier<T>): T => DiContainer.get<T>(id);
