/*
 * Hosts the page header of the older framework inside React, next to a side menu with sample data.
 * The header builds its own DOM, so an effect fills an empty box from a template, hands it to the
 * header object and destroys that object on cleanup. The header's state lives in the closure of
 * its params and not in React, so a change has to be announced to it by a call.
 */
import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import { useEffect, useRef, useState } from 'react';
import { notify } from '~/kernel/ports/notify';
import { translate } from '~/i18n/translate';
import { dom } from '~/page-framework/dom/dom';
import { Templater } from '~/page-framework/dom/Templater';
import { type HeaderParams, MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { DashMenu } from '~/components/side-menu/DashMenu';
import { PagesInfo } from '~/components/side-menu/PagesInfo';
import { t } from '../t';
import { Row } from './Row';

/**
 * Returns a handler, so nothing is sent while the params are built; the key is passed on when the
 * button is pressed.
 */
const tell = (key: string) => () => notify('info', key);

/**
 * The header is passed in so that a later click can ask it to redraw. It isn't prepared yet at
 * this point, so it must not be used before the params are returned.
 */
function allButtons(header: MenuHelperClass): HeaderParams {
  let isImportant = true;
  return {
    title: 'dash-menu.projects',
    subTitle: t('План 2 этажа, корпуса А & Б', 'Second floor, buildings A & B'),
    onBackClick: tell('controls.back'),
    favorite: {},
    important: {
      canEdit: () => true,
      isImportant: () => isImportant,
      // Flips the flag first and redraws after it, because the header asks isImportant() for the
      // value. In the opposite order it would show the former state.
      toggleImportant: () => {
        isImportant = !isImportant;
        header.contentUpdated();
      },
    },
    analytics: { onReload: tell('controls.reload'), onPressDashboard: tell('controls.dashboard') },
  };
}

const titleOnly = (): HeaderParams => ({ title: 'dash-menu.settings' });

function SampleHeader({ paramsOf }: { paramsOf: (header: MenuHelperClass) => HeaderParams }) {
  const place = useRef<HTMLDivElement>(null);
  // Listed among the effect's dependencies though its body doesn't read it: the template is
  // translated as it is inserted, so another language needs a rebuilt header.
  const language = translate.getCurrLang();
  // The params function must keep its identity between renders, as the module-level ones here do.
  // One written inline would tear down and rebuild the header on each render.
  useEffect(() => {
    // A missing template counts as empty markup, so the translation still gets a string.
    const content = dom(place.current!).html(Templater.translate(Templater.get('header') ?? ''));
    const header = new MenuHelperClass('gallery');
    header.prepareContent(content, paramsOf(header));
    header.contentUpdated();
    return () => header.destroy();
  }, [paramsOf, language]);
  // The transform keeps the fixed bar inside.
  return <Box ref={place} sx={{ mb: 2, transform: 'scale(1)' }} />;
}

/** With every section, also those that the app doesn't have. */
function FullSideMenu() {
  const [isOpen, setIsOpen] = useState(false);
  const [currentPageId, setCurrentPageId] = useState('dashboard-projects');
  const onClose = () => setIsOpen(false);
  const views = [
    { id: 'view1', icon: 'Deadline', title: t('Просроченные замечания', 'Overdue issues'), onClick: onClose },
    { id: 'view2', icon: 'unknown', title: t('Журнал входного контроля', 'Incoming inspection'), onClick: onClose },
  ];
  return (
    <>
      <Button variant="outlined" onClick={() => setIsOpen(true)}>
        DashMenu
      </Button>
      <DashMenu
        presenter={{
          isOpen,
          pages: PagesInfo(translate.getTranslate),
          customPages: views,
          currentPageId,
          currentUser: { name: t('Анна Петрова', 'Anna Petrova'), email: 'anna@example.com', avatar: '' },
          onClose,
          onClickUserCard: onClose,
          // Marks the picked page as current and leaves the menu open, unlike the custom views
          // above, whose handlers close it.
          onClickMenuItem: ({ id }) => setCurrentPageId(id),
        }}
      />
    </>
  );
}

export const Header = () => (
  <>
    <SampleHeader paramsOf={allButtons} />
    <SampleHeader paramsOf={titleOnly} />
    <Row>
      <FullSideMenu />
      <Button variant="outlined" onClick={() => MenuHelperClass.showHeaderTop()}>
        {t('Вышла новая версия', 'A new version is out')}
      </Button>
    </Row>
  </>
);
