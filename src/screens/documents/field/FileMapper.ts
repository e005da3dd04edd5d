import { toShownText as text } from '~/kernel/text/toShownText';
import type { Document } from '~/entities/document/Document';

/** A document in the value of a form's field. Without a status, only its id is known for sure. */
export interface DocumentFile {
  /** Missing for an address that is still to become a document. */
  id?: string;
  url: string;
  name: string;
  originalFileName: string;
  /** In bytes. */
  size: number;
  type?: Document['type'];
  createdDate?: number;
  status?: string;
}

export const FileMapper = {
  /**
   * Scripts of the organisation can write anything into a form: a name that is no text would take the form off the
   * screen.
   */
  toFileDto({
    id,
    url,
    name,
    originalFileName,
    size,
    type,
    createdDate,
    status,
  }: Partial<Document> = {}): DocumentFile {
    const known = { id: text(id), type, createdDate, status };
    return {
      ...Object.fromEntries(Object.entries(known).filter(([, value]) => value !== undefined && value !== null)),
      url: text(url) ?? '',
      name: text(name) ?? '',
      originalFileName: text(originalFileName) || (text(name) ?? ''),
      size: Number(size) || 0,
    };
  },
};
