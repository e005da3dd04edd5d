import { escapeHtml } from '~/kernel/text/escapeHtml';
import type { Project } from '~/entities/project/Project';
import { describePlace } from '~/page-framework/project/describePlace';
import { nameApart } from '~/page-framework/project/nameApart';
import { makeProjectRow, type ProjectRow } from './makeProjectRow';

/** A row among works of several projects. Each of these may have a "Building 1". */
export function makePlacedRow(work: Project): ProjectRow {
  const row = makeProjectRow(work);
  const subTitle = [describePlace(work.parentId), row.subTitle].filter(Boolean).join(' · ');
  return { ...row, escapedName: escapeHtml(nameApart(work)), subTitle };
}
