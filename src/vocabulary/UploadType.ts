/** What an upload is made of: a picked file, a picture, a file of the phone, a web address, a new document. */
export const UploadType = {
  TYPE_FILE_SELECT: 'fileSelect',
  TYPE_BASE64: 'base64',
  TYPE_NATIVE_UPLOAD: 'nativeUpload',
  UPLOAD_FROM_URL: 'uploadFromUrl',
  DOCUMENT_SELECT: 'documentUpload',
} as const;

export type UploadType = (typeof UploadType)[keyof typeof UploadType];
