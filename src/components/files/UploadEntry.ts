/** A file on its way to the server. */
export interface UploadEntry {
  /** A picked file, something with its name, or an address. */
  file: { readonly name: string } | string;
  /** Of the local copy, where it can be shown. */
  url?: string;
  isLoaded: boolean;
  isRefused?: boolean;
}
