/*
 * Runs ViewerToolsAclUpdate against a table of rights and editor states and compares the names of
 * the tools that it switches on. The rights, the archive, bind mode, the closed editor and the
 * viewer are all spied on, so a row alone decides what the function gets to see.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Acl } from '~/access/Acl';
import { AppStore } from '~/offline-store/store/AppStore';
import { BindTaskMode } from './BindTaskMode';
import { EditorHelper } from './EditorHelper';
import { Viewer } from './Viewer';
import { ViewerToolsAclUpdate } from './ViewerToolsAclUpdate';

afterEach(() => vi.restoreAllMocks());

const ANNOTATE = ['annotation.create', 'plan.editor.annotations'];
const PIN = ['task.create', 'plan.editor.tasks'];
const PINS = ['bim-object', 'clone-task', 'simple-task', 'tasks'];

test.each([
  ['nobody in particular', [], {}, []],
  ['who may annotate', ANNOTATE, {}, ['anno']],
  ['who may only measure', ['plan.editor.measurement'], {}, ['measure']],
  [
    'who may do both',
    [...ANNOTATE, 'plan.editor.measurement'],
    {},
    ['anno', 'anno-mea-box', 'anno-mea-line', 'measure'],
  ],
  ['who may pin tasks', PIN, {}, PINS],
  ['who may delete his own tasks', ['task.deleteOwn'], {}, ['select']],
  ['who may pin, in the archive', PIN, { isRestoreMode: true }, []],
  ['who may pin, while he places a task', PIN, { isBindMode: true }, ['bind-task']],
  ['who may pin, on another page', PIN, { isClosed: true }, []],
])(
  'the tools for a user %s',
  (_, rights: string[], { isRestoreMode, isBindMode, isClosed }: Record<string, boolean>, shown) => {
    // Grants a right whatever plan is passed along with it, so the rows say nothing about which
    // plan was asked for.
    vi.spyOn(Acl, 'hasAccessByEntity').mockImplementation((right) => rights.includes(String(right)));
    vi.spyOn(AppStore, 'isRestoreMode').mockReturnValue(Boolean(isRestoreMode));
    vi.spyOn(BindTaskMode, 'isBindMode').mockReturnValue(Boolean(isBindMode));
    vi.spyOn(EditorHelper, 'isEditorClosed').mockReturnValue(Boolean(isClosed));
    const visible: string[] = [];
    // A tool switched off and one not mentioned look the same here. The closed editor gives []
    // because the function returns before its first call.
    vi.spyOn(Viewer, 'visibleTool').mockImplementation((name, isVisible) => {
      if (isVisible) visible.push(name);
    });
    ViewerToolsAclUpdate();
    // Sorted, because the calls follow the order of the function's record: tasks comes first
    // there, but last in PINS.
    expect(visible.toSorted()).toEqual(shown);
  },
);
