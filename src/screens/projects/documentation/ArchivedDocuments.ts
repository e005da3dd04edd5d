import { notify } from '~/kernel/ports/notify';
import { showFailure } from '~/server/rest/failures/showFailure';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { SingleArchiveService } from '~/data/rest/SingleArchiveService';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import type { TreeItem } from '~/page-framework/project/TreeItem';

const KIND = 'psd';

/** The archive's requests take one entity type each. */
function send(action: 'restore' | 'erase', items: readonly TreeItem[]): void {
  const requests = [...new Set(items.map(({ type }) => type!))].map((type) =>
    SingleArchiveService[action](EntityUtils.getEntityIds(items.filter((item) => item.type === type)), type),
  );
  Promise.all(requests).catch(showFailure);
}

/** A reload may reuse a row for another item while the confirmation is open. */
const copyOf = (rows: readonly TreeItem[]) => rows.map((row) => ({ ...row }));

/** Restores or erases archived folders and plans. The lists update from the server's events. */
export const ArchivedDocuments = {
  canRestore: async (items: readonly TreeItem[]): Promise<boolean> =>
    !(await ProjectHelper.asyncRestoreError(items, KIND)),
  canErase: (items: readonly TreeItem[]): boolean => ProjectHelper.canEraseItems(items, KIND),

  async restore(rows: readonly TreeItem[], onSent: () => void): Promise<void> {
    const items = copyOf(rows);
    const refusal = await ProjectHelper.asyncRestoreError(items, KIND);
    if (refusal) return notify('error', refusal);
    const onConfirm = () => {
      send('restore', items);
      onSent();
    };
    ProjectHelper.restorePrompt({ items, type: KIND, onConfirm });
  },

  erase(rows: readonly TreeItem[]): void {
    const items = copyOf(rows);
    const refusal = ProjectHelper.checkEraseError(items, KIND);
    if (refusal) return notify('error', refusal);
    ProjectHelper.erasePrompt({ items, type: KIND, onConfirm: () => send('erase', items) });
  },
};
