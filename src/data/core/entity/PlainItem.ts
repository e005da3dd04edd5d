/** A record as servers and the phone's database have it. */
export interface PlainItem {
  id: string;
  [field: string]: unknown;
}
