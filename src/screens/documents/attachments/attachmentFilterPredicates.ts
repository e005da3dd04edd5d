import type { Attachment } from '~/entities/attachment/Attachment';

type FilteredFile = Pick<Attachment, 'owner' | 'uploadDate' | 'originalName'>;

const FORMATS: Readonly<Record<string, RegExp>> = {
  img: /\.(?:jpe?g|psd|ico|png|gif|bmp|raw|tiff)$/i,
  docs: /\.(?:docx?|xlsx?|pdf)$/i,
};

const PREDICATES: Readonly<Record<string, (file: FilteredFile, value: unknown) => boolean>> = {
  owner: ({ owner }, value) => owner === value,
  uploadDateBegin: ({ uploadDate }, value) => uploadDate !== undefined && uploadDate >= Number(value),
  uploadDateEnd: ({ uploadDate }, value) => uploadDate !== undefined && uploadDate <= Number(value),
  format({ originalName = '' }, value) {
    const formats = (value ?? []) as readonly string[];
    return !formats.length || formats.some((format) => FORMATS[format]?.test(originalName));
  },
};

/** Whether a file passes all filters that are on, given by key. */
export const attachmentFilterPredicates = (file: FilteredFile, enabled: Readonly<Record<string, unknown>>): boolean =>
  Object.entries(enabled).every(([key, value]) => PREDICATES[key]?.(file, value) ?? true);
