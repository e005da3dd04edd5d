/**
 * The controller and the query of each type of entity. The types' folders add theirs, so that the registry, which imports no
 * type, gives them with their methods.
 */
export interface EntityContexts {}
