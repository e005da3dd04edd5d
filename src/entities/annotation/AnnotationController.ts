import { makeLogger } from '~/kernel/base/makeLogger';
import { currentSheetPath } from '~/kernel/ports/currentSheetPath';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { ContextParts } from '~/data/core/ContextDescription';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Annotation } from './Annotation';
import type { AnnotationContent } from './AnnotationContent';

const logger = makeLogger('annotation-controller');

/** Draws on the sheet that is open in the plan editor. Shows failures itself. */
export class AnnotationController {
  private readonly service;

  constructor({ service }: Pick<ContextParts<Annotation, unknown, unknown>, 'service'>) {
    this.service = service;
  }

  addAnnotation(content: AnnotationContent, sheetId: string): Promise<void> {
    const record = {
      id: content.id,
      type: ObjectType.ANNOTATION,
      ancestry: currentSheetPath(),
      content,
      sheetId,
      owner: CurrentUser.getUserId() ?? undefined,
      createdDate: Date.now(),
    };
    return this.showFailure('editor.error.createError', () => this.service.create(record));
  }

  removeAnnotation(ids: readonly string[]): Promise<void> {
    return this.showFailure('editor.error.deleteError', () => this.service.remove(ids));
  }

  private async showFailure(message: string, run: () => Promise<unknown>): Promise<void> {
    try {
      await run();
    } catch (failure) {
      logger.error(message, failure);
      RequestUtils.showRequestError(failure, message);
    }
  }
}
