import type { PartData, PathFigureData } from '../parts/FigureData';

/** Some converters write lists as records whose keys mean nothing. */
type Listed<Entry> = readonly Entry[] | Readonly<Record<string, Entry>>;

/** For each chunk's file name, the numbers of the layers, groups or objects that it holds. */
type ChunkMap = Readonly<Record<string, readonly (number | string)[]>>;

export interface ManifestEntry {
  readonly index: number | string;
  readonly name?: string;
  readonly id?: string;
  /** Only objects have them. They replace the `properties` of the object's record. */
  readonly properties?: ObjectRecord['properties'];
}

/** Describes the contents of a converted sheet. */
export interface SheetManifest {
  readonly formats: {
    readonly html5: { readonly 'drawing-chunks'?: readonly string[]; readonly 'object-chunks'?: readonly string[] };
  };
  readonly info?: {
    readonly width?: number;
    readonly height?: number;
    readonly units?: string;
    /** The length of one drawing unit, in `units`. */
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

/** An object of the building, given by its outline. */
export interface ObjectRecord extends PathFigureData {
  type?: string;
  layerIndex?: number;
  properties?: readonly { category?: string; name: string; value: string }[];
}

export type ChunkRecord = LayerRecord | ObjectRecord | null;
