/**
 * Gives a type of entity values for what its records leave out. They stand on the prototype: an entity has no such value of its
 * own, so no change of another field sends it.
 */
export function setUsualValues<E extends object>(entityClass: { prototype: E }, values: Partial<E>): void {
  Object.assign(entityClass.prototype, values);
}
