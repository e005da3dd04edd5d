import { currentSheetPath } from '~/kernel/ports/currentSheetPath';
import { tryAction } from '~/server/rest/failures/tryAction';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { ContextParts } from '~/data/core/ContextDescription';
import { getParent } from '~/data/core/entity/getParent';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Annotation } from './Annotation';
import type { AnnotationContent } from './AnnotationContent';

/** Draws on the sheet that is open in the plan editor. Each method shows its failure and returns false. */
export class AnnotationController {
  private readonly service;

  constructor({ service }: Pick<ContextParts<Annotation, unknown, unknown>, 'service'>) {
    this.service = service;
  }

  addAnnotation(content: AnnotationContent, sheetId: string): Promise<boolean> {
    const ancestry = currentSheetPath();
    const record = {
      id: content.id,
      type: ObjectType.ANNOTATION,
      ancestry,
      ...getParent(ancestry),
      content,
      sheetId,
      owner: CurrentUser.getUserId() ?? undefined,
      createdDate: Date.now(),
    };
    return tryAction(() => this.service.create(record), 'editor.error.createError');
  }

  removeAnnotation(ids: readonly string[]): Promise<boolean> {
    return tryAction(() => this.service.remove(ids).then(() => true), 'editor.error.deleteError');
  }
}
