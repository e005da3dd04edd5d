/*
 * Offers one button for each kind of dialog and mounts the chosen one with sample content. A table
 * maps a name to a function that draws the dialog; the name is at once the button's label, its DOM
 * id and the value kept in state. Clicking stores the name, the next render calls the matching
 * function, and closing empties the name, which unmounts the dialog. Confirm dialogs go another
 * way: they are called as functions and answer through a promise whose outcome is printed.
 */
import Button from '@mui/material/Button';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import type { ActionItem } from '~/components/dialogs/parts/ActionItem';
import { ConfirmDialog } from '~/components/dialogs/confirm/ConfirmDialog';
import { ConfirmUtils } from '~/components/dialogs/confirm/ConfirmUtils';
import { ContextDialog } from '~/components/dialogs/ContextDialog';
import { DefaultDialog } from '~/components/dialogs/DefaultDialog';
import type { DialogAction } from '~/components/dialogs/parts/DialogAction';
import { DialogContentLayout } from '~/components/dialogs/parts/DialogContentLayout';
import type { DialogTab } from '~/components/dialogs/parts/DialogTab';
import { DialogWithActions } from '~/components/dialogs/DialogWithActions';
import { DialogWithSaveButton } from '~/components/dialogs/DialogWithSaveButton';
import { DialogWithSplitter } from '~/components/dialogs/DialogWithSplitter';
import { DialogWithTabs } from '~/components/dialogs/DialogWithTabs';
import { DividerWrapper } from '~/components/dialogs/parts/DividerWrapper';
import { InformationTab } from '~/components/dialogs/parts/InformationTab';
import { UniversalDialog } from '~/components/dialogs/UniversalDialog';
import { ArchiveIcon, ErrorIcon, FileIcon, StarIcon } from '~/components/icons/icons';
import { Skeletons } from '~/components/icons/Skeletons';
import { SectionItem } from '~/components/lists/items/SectionItem';
import { getScreenType } from '~/components/root/getScreenType';
import { WARNING_COLOR_HUES } from '~/components/theme/colors/WARNING_COLOR_HUES';
import { dom } from '~/page-framework/dom/dom';
import { t } from '../t';
import { Row } from './Row';

/**
 * Draws one dialog. The opener is the element the dialog may be anchored to, and is null when no
 * element has the id of the shown frame.
 */
type Frame = (close: () => void, opener: HTMLElement | null) => ReactNode;

/**
 * Repeats one text to give a body of the wanted length. The index is good enough as a key because
 * the copies are equal and never change places.
 */
const paragraphs = (count: number) =>
  Array.from({ length: count }, (_, index) => (
    <Typography key={index} sx={{ my: 2 }}>
      {t(
        'Перекрытие над вторым этажом: проверить опалубку и отметки до заливки.',
        'Slab over the second floor: check the formwork and the levels before pouring.',
      )}
    </Typography>
  ));

/**
 * Both buttons get the same close function, so the dialog goes away either way and no answer is
 * kept.
 */
const makeActions = (close: () => void): DialogAction[] => [
  { title: t('Отменить', 'Cancel'), buttonVariant: 'outlined', onClick: close },
  {
    title: t('Готово', 'Ready'),
    buttonVariant: 'contained',
    color: 'primary',
    onClick: close,
    tooltip: { title: t('Сохранить и закрыть', 'Save and close'), hotKey: 'Enter' },
  },
];

/**
 * The shared fields are spread over each item last, so they win over a field of the same name in
 * the list above. The items differ in state: the first is selected and the third disabled.
 */
const makeItems = (): ActionItem[] =>
  [
    { tooltipTitle: t('Важное', 'Important'), icon: <ErrorIcon />, selected: true },
    { tooltipTitle: t('В избранное', 'Favourite'), icon: <StarIcon /> },
    { tooltipTitle: t('Документ', 'Document'), icon: <FileIcon />, disabled: true },
    { tooltipTitle: t('Архивировать', 'Archive'), icon: <ArchiveIcon /> },
  ].map((item) => ({ ...item, useTooltip: true, selectedColor: WARNING_COLOR_HUES[500] }));

/**
 * The three tabs cover filled, loading and read-only content. The files tab has a constant loading
 * flag, so its skeleton stays, and one information row has an empty value to show how a blank is
 * drawn.
 */
const makeTabs = (onClose: () => void): DialogTab[] => {
  const screen = getScreenType();
  const main = t('Основное', 'Main');
  const files = t('Файлы', 'Files');
  // Shared by the first two tabs. The information tab takes the screen flags and the close
  // function directly, as it gets no actions.
  const common = { ...screen, onClose, actions: makeItems() };
  return [
    {
      id: 'main',
      label: main,
      renderElement: <DialogContentLayout {...common} title={main} content={paragraphs(12)} />,
    },
    {
      id: 'files',
      label: files,
      renderElement: <DialogContentLayout {...common} title={files} isLoading skeletonContent={<Skeletons />} />,
    },
    {
      id: 'information',
      label: t('Информация', 'Information'),
      renderElement: (
        <InformationTab
          {...screen}
          onClose={onClose}
          data={[
            { title: t('Автор', 'Author'), value: t('Иван Петров', 'Anna Lee') },
            { title: t('Организация', 'Company'), value: '' },
            { title: t('Создано', 'Created'), value: '26.12.2026' },
          ]}
        />
      ),
    },
  ];
};

/**
 * Acts out a save without a server. The state goes from changed to saving on the click, to saved
 * when the timer ends, and to unchanged once the dialog reports that it has taken note of the
 * saved state.
 */
const SavedDialog = observer(({ close }: { close: () => void }) => {
  // One value instead of three flags, so they can't contradict each other. While it is 'saving',
  // hasChanges and isLoading are true and isChangesSaved is false; at 'saved' just the last one is
  // true.
  const [state, setState] = useState<'changed' | 'saving' | 'saved' | 'unchanged'>('changed');
  const save = () => {
    setState('saving');
    // The delay stands in for the request and leaves 800 ms in which the loading state can be
    // seen.
    setTimeout(() => setState('saved'), 800);
  };
  return (
    <DialogWithSaveButton
      isOpen
      onClose={close}
      tabs={makeTabs(close)}
      hasChanges={state === 'changed' || state === 'saving'}
      isLoading={state === 'saving'}
      isChangesSaved={state === 'saved'}
      setIsChangesSaved={() => setState('unchanged')}
      onClickSave={save}
    />
  );
});

/**
 * A function and not a constant, so the titles and the screen flags are read anew at each render
 * of the gallery. A new entry gets its button by itself, but its key must be unique, as it also
 * becomes a DOM id.
 */
const frames = (): Record<string, Frame> => {
  const screen = getScreenType();
  const title = t('Выберите вид работ', 'Select the type of work');
  return {
    UniversalDialog: (close) => (
      <UniversalDialog
        isOpen
        withBackIcon
        onBack={close}
        onClose={close}
        title={title}
        isWideScreen={screen.isWideScreen}
        actions={makeActions(close)}
      >
        {paragraphs(12)}
      </UniversalDialog>
    ),
    // Takes up the full screen wherever the screen isn't wide. The dialogs with a splitter or tabs
    // use the desktop flag for the same choice.
    DefaultDialog: (close) => (
      <DefaultDialog
        {...screen}
        isOpen
        withCloseIcon
        onClose={close}
        fullWidth
        fullScreen={!screen.isWideScreen}
        disableTypography={false}
        dialogTitleChildren={title}
        dialogContentChildren={paragraphs(12)}
      />
    ),
    // This entry and the next differ in the fullScreen flag alone, which lets the two looks be
    // compared.
    DialogWithActions: (close) => (
      <DialogWithActions isOpen modalTitle={title} onClose={close} onBackClick={close} actions={makeActions(close)}>
        {paragraphs(2)}
      </DialogWithActions>
    ),
    'DialogWithActions, fullScreen': (close) => (
      <DialogWithActions
        isOpen
        fullScreen
        modalTitle={title}
        onClose={close}
        onBackClick={close}
        actions={makeActions(close)}
      >
        {paragraphs(2)}
      </DialogWithActions>
    ),
    // Outside the desktop layout the navigation block is passed as false, which React draws as
    // nothing, and the dialog fills the screen.
    DialogWithSplitter: (close) => (
      <DialogWithSplitter
        {...screen}
        isOpen
        onClose={close}
        withCloseIcon
        withDividerTitle
        fullScreen={!screen.isDesktopScreen}
        disableTypography={false}
        dialogTitleChildren={title}
        navigationBlockContent={
          screen.isDesktopScreen && <Typography sx={{ p: 3 }}>{t('Разделы', 'Sections')}</Typography>
        }
        dialogContentChildren={<div style={{ padding: 24 }}>{paragraphs(12)}</div>}
      />
    ),
    DialogWithTabs: (close) => (
      <DialogWithTabs {...screen} open fullScreen={!screen.isDesktopScreen} onClose={close} tabs={makeTabs(close)} />
    ),
    // A component of its own because it needs state. It is mounted anew at each opening, so it
    // starts from 'changed' again.
    DialogWithSaveButton: (close) => <SavedDialog close={close} />,
    // The one frame that uses the opener: it is anchored to the button that carries its name as
    // id. In the list, place is 0 for the first work, so that row gets the divider and the tick,
    // and the second gets neither.
    ContextDialog: (close, opener) => (
      <ContextDialog anchorEl={opener} title={title} onClose={close} actions={makeActions(close)}>
        {[t('Кровля', 'Roofing'), t('Отделка', 'Finishing')].map((work, place) => (
          <DividerWrapper key={work} showDivider={!place}>
            <SectionItem id={work} sectionItemElement={work} checked={!place} />
          </DividerWrapper>
        ))}
      </ContextDialog>
    ),
  };
};

/** Opens a frame as older pages do: at the end of the touch, before the browser's click. */
function OlderButton({ onTap }: { onTap: () => void }) {
  const place = useRef<HTMLButtonElement>(null);
  // Without a dependency list the effect runs after each render, so the listener calls the latest
  // onTap. The cleanup removes the former listener first; otherwise they would pile up and one tap
  // would fire several times.
  useEffect(() => {
    // React sets the ref before it runs effects, so the element is there.
    const button = dom(place.current!);
    button.on('kvclick', onTap);
    // The void operator drops the return value of off, as React expects a cleanup to return
    // nothing.
    return () => void button.off('kvclick');
  });
  return (
    <button ref={place} type="button" className="tq-btn" style={{ marginLeft: 'auto' }}>
      {t('Из старой страницы', 'From an older page')}
    </button>
  );
}

export const Dialogs = observer(() => {
  // An empty name means that no dialog is open: the table has no such key, so the optional call at
  // the end draws nothing.
  const [shown, setShown] = useState('');
  const [answer, setAnswer] = useState('');
  const all = frames();
  // Prints 'yes' when the promise is fulfilled and the reason as text when it is rejected. The
  // rejection handler also keeps a declined question from ending as an unhandled rejection.
  const ask = (isAlert: boolean) => {
    const options = { isAlert, confirmLabel: t('Архивировать', 'Archive') };
    const message = t('Планы останутся в архиве.', 'The plans stay in the archive.');
    ConfirmDialog(ConfirmUtils.getConfirmTitle('project'), message, options).then(
      () => setAnswer('yes'),
      (reason: unknown) => setAnswer(String(reason)),
    );
  };
  return (
    <Row>
      {Object.keys(all).map((name) => (
        <Button key={name} id={name} variant="outlined" onClick={() => setShown(name)}>
          {name}
        </Button>
      ))}
      <Button variant="outlined" onClick={() => ask(false)}>
        ConfirmDialog
      </Button>
      <Button variant="outlined" onClick={() => ask(true)}>
        ConfirmDialog, isAlert
      </Button>
      <OlderButton onTap={() => setShown('UniversalDialog')} />
      <output>{answer}</output>
      {all[shown]?.(() => setShown(''), document.getElementById(shown))}
    </Row>
  );
});
