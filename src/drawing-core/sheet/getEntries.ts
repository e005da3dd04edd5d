import type { ManifestEntry, SheetManifest } from './SheetManifest';

/** The entries of one of a manifest's lists. Converters leave gaps in them. */
export const getEntries = (list: SheetManifest['layers'] | null): ManifestEntry[] =>
  Object.values<ManifestEntry>(list ?? []).filter(Boolean);
