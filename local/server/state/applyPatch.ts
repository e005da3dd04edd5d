import { isDeepStrictEqual } from 'node:util';
import { checkDepth } from './checkDepth.ts';
import { Refusal } from '../http/Refusal.ts';

export interface PatchOperation {
  op: string;
  path: string;
  from?: string;
  value?: unknown;
}

type Container = Record<string, unknown>;

/** A "copy" can double the record, so a short patch could fill the memory. */
const MAX_COPIED_CHARS = 1_000_000;
const LIST_INDEX = /^(0|[1-9]\d*)$/;

const refusal = (what?: string) => Refusal.badRequest(`Patch does not apply: ${what}`);

/** Returns a copy of the record with a JSON Patch (RFC 6902) applied, or throws a refusal. */
export function applyPatch<T extends object>(item: T, patch: PatchOperation[]): T {
  const root = structuredClone(item) as Container;
  let copiedChars = 0;
  for (const operation of patch) {
    if (operation.op === 'copy') copiedChars += JSON.stringify(read(root, operation.from)).length;
    if (copiedChars > MAX_COPIED_CHARS) throw refusal('the copies are too large');
    applyOperation(root, operation);
  }
  return root as T;
}

function applyOperation(root: Container, { op, path, from, value }: PatchOperation): void {
  if (op === 'add' || op === 'replace') return write(root, path, value, op);
  if (op === 'remove') return remove(root, path);
  if (op === 'copy') return write(root, path, read(root, from), 'add');
  if (op === 'move' && !path.startsWith(`${from}/`)) {
    const moved = read(root, from);
    remove(root, from);
    return write(root, path, moved, 'add');
  }
  if (op === 'test' && isDeepStrictEqual(read(root, path), value)) return;
  throw refusal(`${op} ${path}`);
}

function write(root: Container, path: string, value: unknown, op: 'add' | 'replace'): void {
  if (value === undefined) throw refusal(`no value for ${path}`);
  const [parent, key] = locate(root, path, op === 'add');
  const copy = structuredClone(checkDepth(value, path.split('/').length - 1));
  if (op === 'add' && Array.isArray(parent)) parent.splice(Number(key), 0, copy);
  else parent[key] = copy;
}

function remove(root: Container, path?: string): void {
  const [parent, key] = locate(root, path);
  if (Array.isArray(parent)) parent.splice(Number(key), 1);
  else delete parent[key];
}

function read(root: Container, path?: string): unknown {
  const [parent, key] = locate(root, path);
  const value = ownValue(parent, key);
  if (value === undefined) throw refusal(path);
  return value;
}

/** The container and the key that a path names. With `isNew` the key may be missing, and in a list be the next one. */
function locate(root: Container, path = '', isNew = false): [Container, string] {
  if (!path.startsWith('/')) throw refusal(path);
  const [, ...keys] = path.split('/').map((key) => key.replaceAll('~1', '/').replaceAll('~0', '~'));
  const last = keys.pop()!;
  const parent = keys.reduce<unknown>(ownValue, root);
  if (!isContainer(parent) || last === '__proto__') throw refusal(path);
  if (!Array.isArray(parent)) {
    if (!isNew && !Object.hasOwn(parent, last)) throw refusal(path);
    return [parent, last];
  }

  const index = last === '-' ? String(parent.length) : last;
  if (!LIST_INDEX.test(index) || Number(index) >= parent.length + Number(isNew)) throw refusal(path);
  return [parent, index];
}

function ownValue(parent: unknown, key: string): unknown {
  return isContainer(parent) && Object.hasOwn(parent, key) ? parent[key] : undefined;
}

function isContainer(value: unknown): value is Container {
  return typeof value === 'object' && value !== null;
}
