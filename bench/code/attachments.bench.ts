import { startDataSide } from '~/kernel/ports/startDataSide';
import type { AbstractContext } from '~/data/core/AbstractContext';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Entity } from '~/data/core/entity/Entity';
import { Attachment } from '~/entities/attachment/Attachment';
import { Task } from '~/entities/task/Task';
import { dom } from '~/page-framework/dom/dom';
import { drawTemplate } from '~/page-framework/dom/drawTemplate';
import { registerTemplates } from '~/page-framework/dom/registerTemplates';
import { FilterTreeConst } from '~/page-framework/filters/FilterTreeConst';
import { AttachmentsTabListClass } from '~/screens/documents/attachments/AttachmentsTabListClass';
import { TemplateIndex } from '~/templates/TemplateIndex';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Bench } from '../Bench.ts';

const FILES = 5000;
const TASKS = 800;
/** One for the files, and one for their tasks. */
const MOST_REQUESTS = 2;
const FIRST_DAY = Date.UTC(2026, 0);

const tasks = Array.from({ length: TASKS }, (_, index) =>
  Object.assign(new Task(), { id: `task${index}`, title: `Crack ${index}`, state: 'opened' }),
);
const files = Array.from({ length: FILES }, (_, index) =>
  Object.assign(new Attachment(), {
    id: `file${index}`,
    ancestry: `/p1:PROJECT/task${(index * 7919) % TASKS}:TASK`,
    originalName: `Photo ${index}.${index % 10 ? 'jpg' : 'mp4'}`,
    uploadDate: FIRST_DAY + ((index * 104_729) % 31_536_000) * 1000,
    status: 'NORMAL',
  }),
);

let requests = 0;

/** Stands for the server, and answers at once. */
function serve(name: ObjectType, items: readonly Entity[]): void {
  const read = () => {
    requests++;
    return Promise.resolve([...items]);
  };
  const query = { getByParentPath: read, getByIds: read };
  const context = { name, hasPermission: () => true, query: () => query };
  DomainContextProvider.addContext(context as unknown as AbstractContext);
}

registerTemplates(TemplateIndex);
startDataSide.fill(() => Promise.resolve());
serve(ObjectType.ATTACHMENT, files);
serve(ObjectType.TASK, tasks);

class PhotoList extends AttachmentsTabListClass {
  constructor() {
    super();
    this.filters.updateFilters({ format: { state: FilterTreeConst.STATE.ENABLED, value: ['img'] } });
  }

  override getSearchValue(): string {
    return 'photo';
  }
}

async function showList(): Promise<void> {
  requests = 0;
  const list = new PhotoList();
  const content = drawTemplate('attachments/blocks/tab-attachments').appendTo(dom(document.body));
  list.prepareContent(content);
  list.onShow();
  list.watchProject({ id: 'p1', type: ObjectType.PROJECT });
  while (!content.find('.attachment-row').length) await new Promise((resolve) => setTimeout(resolve));
  list.onHide();
  content.remove();
  if (requests > MOST_REQUESTS) throw new Error(`${requests} requests for one list`);
}

const sortPlainly = () =>
  files
    .map((file) => ({ file, key: `${file.parentId}.${file.uploadDate}` }))
    .sort((a, b) => Number(b.key > a.key) - Number(b.key < a.key));

export const show: Bench = {
  name: `${FILES} files searched, filtered, sorted, 50 rows drawn`,
  limit: 100,
  run: showList,
  baseline: { name: 'only sorting them', run: sortPlainly },
};
