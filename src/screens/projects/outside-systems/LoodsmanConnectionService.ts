import type { OutsideEntry, OutsideFolder } from './OutsideFolder';
import { PdmRequestUtils } from './PdmRequestUtils';

interface LoodsmanObject {
  id: string;
  title: string;
  type: 'folder' | 'file';
}

/** Loodsman's documents, which have a page of their own. */
export const LoodsmanConnectionService = {
  /** Without an id, what stands at the top. */
  async getChildren(id?: string): Promise<LoodsmanObject[]> {
    const children = await PdmRequestUtils.get<unknown>(['loodsman', 'tree', ...(id ? [id] : [])]);
    return Array.isArray(children) ? (children as LoodsmanObject[]) : [];
  },

  /** Makes a plan of a document below `parentId`. `loodsmanParentId` is the folder that holds the document. */
  createPlan: (parentId: string, loodsmanParentId: string | undefined, loodsmanVersionId: string): Promise<unknown> =>
    PdmRequestUtils.makePlan(['loodsman', 'plan'], { parentId, loodsmanParentId, loodsmanVersionId }),
};

export const openLoodsmanFolder = (folderId?: string): OutsideFolder => ({
  wayBack: folderId && '',
  async read() {
    const children = await LoodsmanConnectionService.getChildren(folderId);
    return children.map(({ id: given, title: name, type }): OutsideEntry => {
      const id = String(given);
      if (type === 'folder') return { id, name, open: openLoodsmanFolder(id) };
      return { id, name, addTo: (parentId) => LoodsmanConnectionService.createPlan(parentId, folderId, id) };
    });
  },
});
