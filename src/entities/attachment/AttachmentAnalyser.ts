interface AttachedFile {
  contentType?: unknown;
  attachmentType?: unknown;
}

const isText = (value: unknown): value is string => typeof value === 'string' && value !== '';

/** Tells the files that lists mark. One file may be both. */
export const AttachmentAnalyser = {
  isImage: ({ contentType }: AttachedFile): boolean => isText(contentType) && contentType.startsWith('image/'),

  /** Documents generated from tasks have types of their own. */
  isPrecept: ({ attachmentType }: AttachedFile): boolean => isText(attachmentType) && attachmentType !== 'OTHER',

  isImageOrPrecept: (file: AttachedFile): boolean =>
    AttachmentAnalyser.isImage(file) || AttachmentAnalyser.isPrecept(file),
};
