import { isDeepStrictEqual } from 'node:util';
import { Refusal } from './Refusal.ts';

export interface PatchOperation {
  op: string;
  path: string;
  from?: string;
  value?: unknown;
}

type Container = Record<string, unknown>;

/** A copy of the record with a JSON Patch (RFC 6902) applied: all of it or, with a refusal, nothing. */
export function applyPatch<T extends object>(item: T, patch: PatchOperation[]): T {
  const root: Container = { '': structuredClone(item) };
  for (const operation of patch) applyOperation(root, operation);
  return root[''] as T;
}

function applyOperation(root: Container, { op, path, from, value }: PatchOperation): void {
  if (op === 'add') return add(root, path, structuredClone(value));
  if (op === 'remove') return void remove(root, path);
  if (op === 'replace') {
    const [parent, key] = locate(root, path);
    parent[key] = structuredClone(value);
    return;
  }
  if (op === 'move') return add(root, path, remove(root, from!));
  if (op === 'copy') return add(root, path, structuredClone(read(root, from!)));
  if (op === 'test' && isDeepStrictEqual(read(root, path), value)) return;
  throw Refusal.badRequest(`Patch does not apply: ${op} ${path}`);
}

function add(root: Container, path: string, value: unknown): void {
  const [parent, key] = locate(root, path);
  if (Array.isArray(parent)) parent.splice(key === '-' ? parent.length : Number(key), 0, value);
  else parent[key] = value;
}

function remove(root: Container, path: string): unknown {
  const [parent, key] = locate(root, path);
  const value = parent[key];
  if (Array.isArray(parent)) parent.splice(Number(key), 1);
  else delete parent[key];
  return value;
}

function read(root: Container, path: string): unknown {
  const [parent, key] = locate(root, path);
  return parent[key];
}

function locate(root: Container, path: string): [Container, string] {
  const keys = path.split('/').map((key) => key.replaceAll('~1', '/').replaceAll('~0', '~'));
  const last = keys.pop()!;
  let parent: unknown = root;
  for (const key of keys) parent = isContainer(parent) && Object.hasOwn(parent, key) ? parent[key] : undefined;
  if (!isContainer(parent) || last === '__proto__') {
    throw Refusal.badRequest(`Patch does not apply: ${path}`);
  }
  return [parent, last];
}

function isContainer(value: unknown): value is Container {
  return typeof value === 'object' && value !== null;
}
