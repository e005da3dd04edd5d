import { isRestoreMode } from '~/kernel/ports/isRestoreMode';
import type { CRUDRepository } from '~/data/core/CRUDRepository';
import { Query } from '~/data/core/specification/Query';
import type { ForgeDocument } from './ForgeDocument';
import type { ForgeDocumentApiService } from './ForgeDocumentApiService';

export class ForgeDocumentQuery extends Query<ForgeDocument> {
  constructor(
    repository: CRUDRepository<ForgeDocument>,
    private readonly api: Pick<ForgeDocumentApiService, 'getToken'>,
  ) {
    super(repository);
  }

  /** Asks for a fresh token, since the one that came with the document has run out after an hour. */
  getToken(id: string): Promise<string> {
    return this.api.getToken({ ids: [id], includeArchived: isRestoreMode() || undefined });
  }
}
