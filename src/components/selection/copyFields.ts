/** A plain copy, also of what the class of an entity works out, such as `parentId`. */
export function copyFields<Entity extends object>(entity: Entity): Entity {
  const copy = { ...entity };
  let base: object | null = Object.getPrototypeOf(entity);
  for (; base && base !== Object.prototype; base = Object.getPrototypeOf(base)) {
    for (const [name, field] of Object.entries(Object.getOwnPropertyDescriptors(base))) {
      if (field.get) copy[name as keyof Entity] = entity[name as keyof Entity];
    }
  }
  return copy;
}
