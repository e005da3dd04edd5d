import { defineNamespace } from '~/i18n/defineNamespace';
import { defineWords } from '~/i18n/defineWords';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Task } from '~/entities/task/Task';
import { Acl } from '~/access/Acl';
import { rightOf } from '~/access/rightOf';
import { CheckAuth } from '~/page-framework/pages/CheckAuth';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { BasePopupPageClass } from '~/page-framework/pages/BasePopupPageClass';
import { Navigation } from '~/page-framework/pages/Navigation';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import type { PageList } from '~/page-framework/pages/PageList';
import { addressOf } from '~/page-framework/router/addressOf';

// Nothing here runs. `npm run check` fails when one of the marked lines begins to compile.

export function pageIds(): unknown[] {
  PageInstanceStorage.requirePage('select-week').getWeekDay();
  return [
    // @ts-expect-error a misspelt page
    Navigation.switchPage('project-work'),
    // @ts-expect-error the gallery's pages are not the app's
    Navigation.switchPage('sample-lobby'),
    // @ts-expect-error a misspelt page in an address
    addressOf('project-work'),
    // @ts-expect-error a misspelt parent
    new BasePopupPageClass({ id: 'search', parentPageId: ['project-work'] }),
    // @ts-expect-error a rule for a misspelt page
    CheckAuth.addRule({ 'project-work': true }),
    // @ts-expect-error a method of another page's class
    PageInstanceStorage.requirePage('select-date').getWeekDay(),
    // @ts-expect-error a maker under a misspelt id
    { makers: { 'project-work': () => new BasePageClass({ id: 'project-works' }) } } satisfies PageList,
    // @ts-expect-error a maker that does not return the declared class
    { makers: { 'select-week': () => new BasePageClass({ id: 'select-week' }) } } satisfies PageList,
  ];
}

export function rightsAndTypes(type: string): unknown[] {
  Acl.hasAccess('plan.editor.tasks');
  Acl.hasAccess('plan:editor:tasks');
  return [
    // @ts-expect-error a misspelt right
    Acl.hasAccessByEntity('task.craete'),
    // @ts-expect-error a right that no policy has
    Acl.hasAccessByPath('comment:update', '/'),
    // @ts-expect-error a right that is composed by hand
    Acl.hasAccess(`${type}.read`),
    // @ts-expect-error a misspelt type of entity
    Acl.hasAccessByEntity('task.read', { id: '1', type: 'taks' }),
    // @ts-expect-error a misspelt type of context
    DomainContextProvider.queryByType('taks'),
    // @ts-expect-error a misspelt verb
    rightOf('task', 'raed'),
  ];
}

export function updates(task: Task): unknown[] {
  const tasks = DomainContextProvider.controllerByType('task');
  return [
    tasks.updateTask(task.id, { title: 'New' }),
    // @ts-expect-error a whole entity
    tasks.updateTask(task.id, task),
  ];
}

export function textKeys(): unknown[] {
  const words = defineWords({ 'empty.list': { title: ['Пусто', 'Empty'] } });
  const namespace = defineNamespace('own', { list: { title: ['Список', 'List'] } });
  words.text('empty.list.title');
  namespace.text('list.title');
  return [
    // @ts-expect-error a misspelt key
    words.text('empty.list.titel'),
    // @ts-expect-error a section is not a text
    words.key('empty.list'),
    // @ts-expect-error a misspelt key of a namespace
    namespace.text('list.titel'),
    // @ts-expect-error a text without its English
    defineWords({ title: ['Пусто'] }),
  ];
}
