/*
 * Draws samples of the older template-based blocks inside a React section and records what the
 * user does with them. An effect builds the blocks outside React's tree through draw, which gets
 * two callbacks: one adds a line to the output, the other opens a dialog. React itself renders
 * just the empty host element, the output and the dialog, so a change of language tears the blocks
 * down and draws them again with new words.
 */
import { Button, Dialog, DialogTitle } from '@mui/material';
import { useEffect, useRef, useState } from 'react';
import { translate } from '~/i18n/translate';
import { AppConfig } from '~/kernel/config/AppConfig';
import { AppVersion } from '~/kernel/config/AppVersion';
import { BasePaneClass } from '~/page-framework/dom/BasePaneClass';
import { dom, type Elements } from '~/page-framework/dom/dom';
import { drawTemplate } from '~/page-framework/dom/drawTemplate';
import { kvdnd } from '~/page-framework/dom/kvdnd';
import { onTap } from '~/page-framework/dom/onTap';
import { Templater } from '~/page-framework/dom/Templater';
import { watchScope } from '~/page-framework/dom/watchScope';
import { TaskStateColors } from '~/vocabulary/TaskStateColors';
import { t } from '../t';
import '~/templates/icons.css';
import './blocks.css';

/**
 * The title pair is Russian, then English, and is spread into t at drawing, so the words follow
 * the language of that time.
 */
const STATES: [id: string, title: [string, string], color: string, count: number][] = [
  ['opened', ['Открытые', 'Open'], TaskStateColors.opened, 12],
  ['completed', ['Устранённые', 'Completed'], TaskStateColors.completed, 4],
  ['verified', ['Закрытые', 'Verified'], TaskStateColors.verified, 31],
];

const CATEGORIES: [string, string][] = [
  ['Бетонные работы', 'Concrete works'],
  ['Кровля', 'Roofing'],
  ['Наружные сети, участок от колодца К-12 до ввода в здание', 'Outer networks, from well K-12 to the building'],
];

/** Binds a template as the older screens do. */
function addBlock(place: Elements, template: string, scope: object): Elements {
  const block = drawTemplate(template).appendTo(place);
  const pane = new BasePaneClass();
  // A shallow copy: top-level properties set on the pane's scope stay out of the caller's object,
  // while nested ones such as items remain shared with it.
  pane.setScope({ ...scope });
  pane.prepareContent(block);
  return block;
}

function draw(place: Elements, say: (what: string) => void, openDialog: () => void): void {
  const header = addBlock(place, 'header', {}).addClass('use-search use-favorite in-favorite disable-back-btn');
  header.find('.n-title').text(t('Жилой комплекс «Северный»', 'Northern Quarter'));
  const content = dom.parse('<div class="n-content"></div>').appendTo(place);

  const search = { isEmpty: true, value: '', placeholder: t('Поиск', 'Search'), maxLength: 100, type: 'text' };

  // This object itself, not a copy, is given to watchScope. The tap handler just flips isTurnedOn
  // on one of its items and leaves the display to the watching. The opened state starts turned on.
  const toggles = {
    items: STATES.map(([id, title, color, count]) => ({
      id,
      title: t(...title),
      color,
      count,
      isTurnedOn: id === 'opened',
    })),
  };
  const states = drawTemplate('panes/counts-toggle').appendTo(content);
  watchScope(states, toggles);
  onTap(states, 'toggle-item', (hit) => {
    const item = toggles.items.find(({ id }) => id === hit.attr('data-id'))!;
    item.isTurnedOn = !item.isTurnedOn;
  });

  addBlock(content, 'panes/filter-block', {
    emptyFilter: false,
    filters: [
      { key: 'user', filterTypeTitle: t('Ответственный', 'Assignee'), filterTitle: t('Анна Петрова', 'Anna Petrova') },
      { key: 'category', filterTypeTitle: t('Категория', 'Category'), filterTitle: t('Кровля', 'Roofing') },
    ],
  });
  addBlock(content, 'panes/list-control', { isHidden: false, isEnabled: true, isChecked: false, id: 'all' });

  // Ids are 0, 1 and 2, the positions in CATEGORIES. Attributes hold text, so the tap handler
  // compares with '2', the outer networks, while the long tap converts back to a number to index
  // this array.
  const categories = CATEGORIES.map((name, id) => ({ id, escapedName: t(...name), isDeleted: false, state: 0 }));
  const list = addBlock(content, 'panes/selection/category-selection', {
    ...search,
    items: categories,
    loading: false,
  }).find('.list');
  onTap(list, 'list-item', (hit) => {
    say(`tap ${hit.attr('data-id')}`);
    if (hit.attr('data-id') === '2') openDialog();
  });
  // The same rows take a second handler, for the kvlongtap event. It flips the state between 0 and
  // 1: 1 - 0 = 1, then 1 - 1 = 0. The items in the scope passed to the pane are these same
  // objects, so no copy has to be updated.
  onTap(
    list,
    'list-item',
    (hit) => {
      const item = categories[Number(hit.attr('data-id'))]!;
      item.state = 1 - item.state;
      say(`long tap ${item.id}`);
    },
    'kvlongtap',
  );

  addBlock(content, 'panes/info-line', {
    ...{
      title: t('Договор', 'Contract'),
      isEditBtnEnabled: true,
      isDropBtnEnabled: true,
      iconClass: 'x-icon-document_flow',
    },
    ...{ btnEditTitle: t('Изменить', 'Edit'), btnDropTitle: t('Убрать', 'Remove') },
    ...{
      label: t('Договор № 14 от 02.03.2024', 'Contract 14 of 2 March 2024'),
      subLabel: t('ООО «Монтаж»', 'Montage Ltd'),
    },
  });

  const track = dom
    .parse(
      `<div class="sample-track"><button class="sample-handle" aria-label="${t('Ползунок', 'Slider')}"></button></div>`,
    )
    .appendTo(content);
  kvdnd(track.find('.sample-handle'), {
    ...{ yAxis: false, percent: true, startxPercent: 30, minxPercent: 20 },
    onDragStop: (_event, { px }) => say(`at ${Math.round(px)}`),
  });

  // Static position keeps the menu in the normal flow of the section, among the other blocks,
  // instead of at a point on the page.
  const menu = dom.parse(Templater.get('context-menu/context-menu')!).appendTo(content).css({ position: 'static' });
  for (const [icon, title] of [
    ['x-icon-edit', t('Переименовать', 'Rename')],
    ['x-icon-archive_icon', t('В архив', 'Archive')],
  ] as const) {
    const option = dom
      .parse(Templater.get('context-menu/context-menu-option')!)
      .appendTo(menu.find('.context-menu-options'));
    option.find('.li-icon').addClass(icon);
    option.find('.li-text').text(title);
  }
  addBlock(content, 'dev/diag', {
    ...{ isOnline: navigator.onLine, server: AppConfig.server.serviceUrl, version: AppVersion.major },
    ...{ counts: t('проектов 10, планов 9, замечаний 24', '10 projects, 9 plans, 24 issues'), plan: '' },
    pages: ['dashboard-projects', 'favorite', 'help'].map((id) => ({ title: id, address: `#/${id}` })),
  });
  addBlock(content, 'panes/big-blue-btn', {});
}

/** The blocks of the older pages, and taps on them. */
export function BlocksSection() {
  const place = useRef<HTMLDivElement>(null);
  const [said, setSaid] = useState<string[]>([]);
  // Set by a tap on the third category. Delete adds a line to the log and leaves the dialog open;
  // Close, or the dialog's own onClose, ends it.
  const [isOpen, setIsOpen] = useState(false);
  const language = translate.getCurrLang();

  useEffect(() => {
    // The wrapper holds everything that draw adds, so one remove clears the lot on unmount or a
    // change of language. The said lines are React state and survive a redraw.
    const blocks = dom.parse('<div></div>').appendTo(dom(place.current!));
    // The blocks keep these callbacks from the render that ran the effect, so the log is extended
    // from the former state and not from the said of that render.
    draw(
      blocks,
      (what) => setSaid((before) => [...before, what]),
      () => setIsOpen(true),
    );
    return () => void blocks.remove();
  }, [language]);

  return (
    <>
      <div ref={place} />
      <output className="sample-said">{said.join(', ')}</output>
      <Dialog open={isOpen} fullScreen transitionDuration={0} onClose={() => setIsOpen(false)}>
        <DialogTitle>{t('Удалить?', 'Delete?')}</DialogTitle>
        <Button sx={{ flex: 1 }} onClick={() => setSaid((before) => [...before, 'deleted'])}>
          {t('Удалить', 'Delete')}
        </Button>
        <Button sx={{ height: 64 }} onClick={() => setIsOpen(false)}>
          {t('Закрыть', 'Close')}
        </Button>
      </Dialog>
    </>
  );
}
