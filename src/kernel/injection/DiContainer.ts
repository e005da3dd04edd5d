import { Container } from 'inversify';

/** The app's dependency container. Modules add their bindings with `load`; bindings are functions, not decorators. */
export const DiContainer = new Container();
