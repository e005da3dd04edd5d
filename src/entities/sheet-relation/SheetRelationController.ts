import type { ContextParts } from '~/data/core/ContextDescription';
import type { RelationAnchor, SheetRelation } from './SheetRelation';

/** On creation the server expects other field names than it returns: `genplanId` for `genSheetId`, and so on. */
export interface NewSheetRelation {
  genplanId: string;
  subplanId: string;
  anchor: RelationAnchor;
}

export class SheetRelationController {
  private readonly service;

  constructor({ service }: Pick<ContextParts<SheetRelation, unknown, unknown>, 'service'>) {
    this.service = service;
  }

  create(relation: NewSheetRelation): Promise<SheetRelation> {
    return this.service.create(relation);
  }

  remove(ids: readonly string[]): Promise<boolean> {
    return this.service.remove(ids);
  }
}
