interface AttachedFile {
  contentType?: unknown;
  attachmentType?: unknown;
}

const isText = (value: unknown): value is string => typeof value === 'string' && value !== '';

/** Classifies attachments for the icons in lists. A file may be both an image and a precept. */
export const AttachmentAnalyser = {
  isImage: ({ contentType }: AttachedFile): boolean => isText(contentType) && contentType.startsWith('image/'),

  /** Documents generated from tasks have types of their own. */
  isPrecept: ({ attachmentType }: AttachedFile): boolean => isText(attachmentType) && attachmentType !== 'OTHER',

  isImageOrPrecept: (file: AttachedFile): boolean =>
    AttachmentAnalyser.isImage(file) || AttachmentAnalyser.isPrecept(file),
};
