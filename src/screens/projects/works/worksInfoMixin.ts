import { escapeHtml } from '~/kernel/text/escapeHtml';
import { translate } from '~/i18n/translate';
import type { Elements } from '~/page-framework/dom/dom';
import { ObjectType } from '~/vocabulary/ObjectType';
import { makeProjectRow, type ProjectRow } from './makeProjectRow';
import type { Counts } from './ProjectCounts';

export interface WorksInfoScope {
  /** One row, or none if `showCurrentWorkInfo` is off. */
  currentWorkItems: ProjectRow[];
}

/** The row above a list of works that counts the tasks of the current project itself. */
export const worksInfoMixin = {
  define: (isOn: boolean): WorksInfoScope => ({
    currentWorkItems: isOn ? [makeProjectRow({ id: '', type: ObjectType.PROJECT })] : [],
  }),

  prepareContent({ currentWorkItems: [row] }: WorksInfoScope, content: Elements): void {
    if (row) row.escapedName = escapeHtml(translate.getTranslate('project.works.info.remainCount'));
    else content.find('.current-work').addClass('tq-hide');
  },

  updateInfo({ currentWorkItems: [row] }: WorksInfoScope, counts: Counts & { isCounted: boolean }): void {
    if (row) Object.assign(row, counts);
  },
};
