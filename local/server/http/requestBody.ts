import type { Context } from 'hono';
import { checkDepth } from '../state/checkDepth.ts';
import type { StoredFile } from '../state/FileStore.ts';
import { Refusal } from './Refusal.ts';
import type { Shape } from '../state/shape.ts';

export interface Upload extends StoredFile {
  name: string;
}

/** Use this instead of `c.req.json()`: a body of another shape is refused as a bad request. */
export async function jsonBody<T>(c: Context, shape: Shape<T>): Promise<T> {
  return parseJson(await c.req.text(), shape, 'body');
}

/** Use this instead of `c.req.formData()`. */
export async function formBody(c: Context): Promise<FormData> {
  try {
    return await c.req.formData();
  } catch {
    throw Refusal.badRequest('body must be a form');
  }
}

/** A field of the request's form that holds JSON text. */
export async function jsonField<T>(c: Context, name: string, shape: Shape<T>): Promise<T> {
  const text = (await formBody(c)).get(name);
  return parseJson(typeof text === 'string' ? text : '', shape, name);
}

/** The first file of the request's form, whatever its field is named. */
export async function uploadedFile(c: Context): Promise<Upload> {
  const file = [...(await formBody(c)).values()].find((value) => value instanceof File);
  if (!file) throw Refusal.badRequest('No file');
  return { name: file.name, type: file.type, content: new Uint8Array(await file.arrayBuffer()) };
}

function parseJson<T>(text: string, shape: Shape<T>, name: string): T {
  let value: unknown;
  try {
    value = JSON.parse(text);
  } catch {
    throw Refusal.badRequest(`${name} must be JSON`);
  }
  return shape(checkDepth(value), name);
}
