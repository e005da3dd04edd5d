import type { ServiceIdentifier } from 'inversify';
import { DiContainer } from './DiContainer';

/** Returns the binding of `id` from the container. Throws if there is none. */
export const useInject = <T>(id: ServiceIdentifier<T>): T => DiContainer.get<T>(id);
