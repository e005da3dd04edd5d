/** A plain copy that also includes the getters of the entity's class, such as `type` and `parentId`. */
export function copyFields<Entity extends object>(entity: Entity): Entity {
  const copy = { ...entity };
  let base: object | null = Object.getPrototypeOf(entity);
  for (; base && base !== Object.prototype; base = Object.getPrototypeOf(base)) {
    for (const [name, field] of Object.entries(Object.getOwnPropertyDescriptors(base))) {
      if (typeof field.value !== 'function') copy[name as keyof Entity] = entity[name as keyof Entity];
    }
  }
  return copy;
}
