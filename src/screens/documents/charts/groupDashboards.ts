import { Helper } from '~/kernel/Helper';
import type { Dashboard } from './Dashboard';

export interface DashboardGroup {
  id: string | number;
  title: string;
  dashboards: Dashboard[];
}

/** The chart server's own name for what lies outside of folders, in every language. */
const DEFAULT_TITLE = 'General';

const isNumbered = (id: unknown) => /^(0|[1-9]\d*)$/.test(String(id));

/** One group a folder: numbered folders first, by number, then the others in the order of the list. */
export function groupDashboards(dashboards: readonly Dashboard[]): DashboardGroup[] {
  const byFolder = new Map<string, Dashboard[]>();
  for (const dashboard of dashboards) {
    const folder = String(dashboard.folderId ?? '');
    byFolder.set(folder, [...(byFolder.get(folder) ?? []), dashboard]);
  }
  const entries = [...byFolder];
  const numbered = entries.filter(([id]) => isNumbered(id)).toSorted(([a], [b]) => Number(a) - Number(b));
  const others = entries.filter(([id]) => !isNumbered(id));
  return [...numbered, ...others].map(([, found]) => {
    const { folderId, folderTitle, title } = found[0]!;
    if (!folderId && !folderTitle) return { id: Helper.guid(), title: DEFAULT_TITLE, dashboards: found };
    return { id: folderId ?? '', title: folderTitle || title, dashboards: found };
  });
}
