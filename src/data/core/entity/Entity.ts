import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { findObjectType } from '~/vocabulary/ObjectType';
import { Archivable } from './Archivable';
import { type Fields, text, time } from './fields';

interface Place {
  parentId?: string;
  parentType?: string;
  /** By type, the nearest ancestor of that type. */
  ancestryParents: Partial<Record<string, string>>;
}

function findPlace(ancestry?: string): Place {
  const { id, type } = PathUtils.getLastPathChunk(ancestry);
  return {
    parentId: id ?? undefined,
    parentType: type ? (findObjectType(type) ?? type) : undefined,
    ancestryParents: PathUtils.getLastIdsByTypes(ancestry),
  };
}

/** An entity with a place in the tree of projects: "/p1:PROJECT/f1:FOLDER" lies in the folder f1. */
export class Entity extends Archivable {
  static override readonly fields: Fields = { ...Archivable.fields, ancestry: text, owner: text, createdDate: time };
  declare owner?: string;
  declare createdDate?: number;
  private path?: string;
  private place?: Place;

  get ancestry(): string | undefined {
    return this.path;
  }

  set ancestry(path: string | undefined) {
    this.path = path;
    this.place = undefined;
  }

  get parentId(): string | undefined {
    return this.getPlace().parentId;
  }

  get parentType(): string | undefined {
    return this.getPlace().parentType;
  }

  get ancestryParents(): Place['ancestryParents'] {
    return this.getPlace().ancestryParents;
  }

  /** Read when first asked for: lists map thousands of entities and look at few. */
  private getPlace(): Place {
    return (this.place ??= findPlace(this.path));
  }
}
