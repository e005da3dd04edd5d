export interface UploadEntry {
  /** A picked file, something with its name, or an address. */
  file: { readonly name: string } | string;
  /** The address of the local copy, if the page can show it. */
  url?: string;
  isLoaded: boolean;
  isRefused?: boolean;
}
