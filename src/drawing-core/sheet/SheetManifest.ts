import type { PartData, PathFigureData } from '../parts/FigureData';

/** Some converters write lists as records whose keys mean nothing. */
type Listed<Entry> = readonly Entry[] | Readonly<Record<string, Entry>>;

/** By the name of a chunk's file, the numbers of what it holds. */
type ChunkMap = Readonly<Record<string, readonly (number | string)[]>>;

export interface ManifestEntry {
  readonly index: number | string;
  readonly name?: string;
  readonly id?: string;
}

/** Tells what a converted sheet consists of. */
export interface SheetManifest {
  readonly formats: {
    readonly html5: { readonly 'drawing-chunks'?: readonly string[]; readonly 'object-chunks'?: readonly string[] };
  };
  readonly info?: {
    readonly width?: number;
    readonly height?: number;
    readonly units?: string;
    /** How many of the units one unit of the drawing measures. */
    readonly 'units-scale'?: number | string;
  };
  readonly layers?: Listed<ManifestEntry>;
  readonly groups?: Listed<ManifestEntry>;
  readonly objects?: Listed<ManifestEntry>;
  readonly 'drawing-chunks-to-layers-map'?: ChunkMap;
  readonly 'object-chunks-to-groups'?: ChunkMap;
  readonly 'object-chunks-to-objects-map'?: ChunkMap;
}

/** The figures of one layer. */
export interface LayerRecord {
  readonly layerName?: string;
  readonly figures: readonly (PartData | null)[];
}

/** A thing of the building, by its outline. */
export interface ObjectRecord extends PathFigureData {
  type?: string;
  layerIndex?: number;
  properties?: readonly { category?: string; name: string; value: string }[];
}

export type ChunkRecord = LayerRecord | ObjectRecord | null;
