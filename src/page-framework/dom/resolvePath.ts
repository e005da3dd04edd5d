/** Returns the object and the field name that a dotted path refers to, or undefined if the field does not exist. */
export function resolvePath(scope: object, path: string): [owner: object, name: string] | undefined {
  if (!path.includes('.')) return Object.hasOwn(scope, path) ? [scope, path] : undefined;
  const names = path.split('.');
  const name = names.pop()!;
  let owner: unknown = scope;
  for (const step of names) owner = (owner as Record<string, unknown> | null | undefined)?.[step];
  return typeof owner === 'object' && owner !== null && Object.hasOwn(owner, name) ? [owner, name] : undefined;
}
