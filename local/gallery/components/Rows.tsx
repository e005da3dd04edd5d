/*
 * Shows list rows of several kinds, for files, folders, tree nodes and users, grouped in cards,
 * then a card with a context menu and a line of icon buttons by size. One boolean in Rows joins
 * three of the rows: each of them flips it, and two draw their tick from it in opposite senses.
 * The card with a menu keeps its own state, a text that tells what was chosen last.
 */
import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import Divider from '@mui/material/Divider';
import Stack from '@mui/material/Stack';
import { type ReactNode, useState } from 'react';
import { AvatarSize } from '~/components/icons/AvatarSize';
import { ArchiveIcon, DeleteIcon, EditIcon, FileIcon, MoreIcon } from '~/components/icons/icons';
import { CardWithContextMenu } from '~/components/lists/items/CardWithContextMenu';
import { FolderListItem } from '~/components/lists/items/FolderListItem';
import { IconButton } from '~/components/lists/items/IconButton';
import { IconButtonSize } from '~/components/lists/items/IconButtonSize';
import { ListItemWithAvatar } from '~/components/lists/items/ListItemWithAvatar';
import { OutlinedCard } from '~/components/lists/items/OutlinedCard';
import { TreeSelectionItem } from '~/components/lists/items/TreeSelectionItem';
import { TwoActionsListItem } from '~/components/lists/items/TwoActionsListItem';
import { UserListItem } from '~/components/lists/items/UserListItem';
import { UserSelectionItem } from '~/components/lists/items/UserSelectionItem';
import { ActionMenuList } from '~/components/menus/ActionMenuList';
import { SelectionItem } from '~/components/selection/SelectionItem';
import { t } from '../t';
import { Columns } from './Columns';

/**
 * Also used as React keys, so the values must differ from one another.
 */
const SIZES = [IconButtonSize.ExtraSmall, IconButtonSize.Small, IconButtonSize.Medium, IconButtonSize.Large];

/**
 * Stack puts a divider between its direct children only, so four rows get three lines and none at
 * the outer edges. Wrapping the rows in a fragment would make them one child and lose the lines.
 * Zero padding lets rows reach the border, and clipping keeps their backgrounds within the rounded
 * corners.
 */
const Card = ({ children }: { children: ReactNode }) => (
  <OutlinedCard sx={{ p: 0, overflow: 'clip' }}>
    <Stack divider={<Divider />}>{children}</Stack>
  </OutlinedCard>
);

/**
 * Tells a plain click from a menu choice: the button writes "Opened", a menu action writes its own
 * title, and the output shows whichever came last.
 */
function CardWithMenu() {
  // A single text, replaced each time and not appended to. It holds the words as they were
  // translated at the click, so a later change of language leaves it as it is.
  const [done, setDone] = useState('');
  // The handlers are added in a second pass so that each can close over its own action's title:
  // choosing "Rename" writes "Rename", with no text repeated. A further action needs only a title
  // and an icon.
  const actions = [
    { title: t('Переименовать', 'Rename'), icon: <EditIcon /> },
    { title: t('Архивировать', 'Archive'), icon: <ArchiveIcon /> },
  ].map((action) => ({ ...action, onClick: () => setDone(action.title) }));
  return (
    <div>
      <CardWithContextMenu menuItems={<ActionMenuList actions={actions} />}>
        <Button variant="outlined" fullWidth onClick={() => setDone(t('Открыта', 'Opened'))} sx={{ height: 96, mb: 1 }}>
          {t('Карточка с меню: правый щелчок или долгое нажатие', 'A card with a menu: right click or long press')}
        </Button>
      </CardWithContextMenu>
      <output aria-label={t('Карточка', 'Card')}>{done}</output>
    </div>
  );
}

export function Rows() {
  // Begins as true, so the plan's row is ticked and the user's row is not, as that one gets the
  // negation. After one toggle it is the other way round, and exactly one of the two is ticked at
  // any time.
  const [isTicked, setIsTicked] = useState(true);
  // Passed to both selectable rows and to the second action of the first file row. It negates the
  // value of the current render, so two calls before the next render count as one.
  const toggle = () => setIsTicked(!isTicked);
  const act = t('Акт освидетельствования скрытых работ', 'Certificate of hidden works');
  // Lacks isSelected on purpose of the spread below, which adds it from the state; the row thus
  // gets a new object at each render.
  const plan = {
    id: 'plan',
    name: t('План второго этажа, секция А', 'Second floor, section A'),
    description: 'AR-102',
  };
  // One user for three kinds of row: with isSelected added for the selection row, as it is for the
  // plain row, and by name alone for the row with an avatar. The name follows the language, the
  // organization does not.
  const user = { id: 'anna', name: t('Мария Соколова', 'Maria Sokolova'), organization: 'СтройГрад' };
  return (
    <Columns>
      <Card>
        <TwoActionsListItem
          item={1}
          title={act}
          description="26.12.2026"
          icon={<FileIcon color="action" />}
          secondIcon={<MoreIcon />}
          onSecondActionClick={toggle}
        />
        <TwoActionsListItem item={2} title={t('Недоступно', 'Disabled')} icon={<FileIcon color="action" />} disabled />
        <SelectionItem item={{ id: 'a' }} title={t('Предписание', 'Precept')} />
        <SelectionItem item={{ id: 'b', isSelected: true }} title={t('Акт приёмки', 'Acceptance act')} />
      </Card>
      <Card>
        <FolderListItem item={1} title={t('Рабочая документация', 'Working drawings')} />
        <FolderListItem item={2} title={t('Прежние выпуски', 'Former issues')} isDeleted />
        <TreeSelectionItem item={{ ...plan, isSelected: isTicked }} isMultiSelect onClickItem={toggle} />
        <TreeSelectionItem item={{ id: 'roof', name: t('Кровля', 'Roof') }} />
      </Card>
      <Card>
        <UserSelectionItem item={{ ...user, isSelected: !isTicked }} isMultiSelect onClickItem={toggle} />
        <Box sx={{ p: 2, pr: 0.75 }}>
          <UserListItem user={user}>
            <IconButton aria-label={t('Убрать', 'Remove')}>
              <DeleteIcon />
            </IconButton>
          </UserListItem>
        </Box>
        <Box sx={{ p: 2 }}>
          <ListItemWithAvatar
            title={user.name}
            subTitle="maria@stroygrad.example"
            variant="s"
            avatarSize={AvatarSize.Small}
          />
        </Box>
      </Card>
      <CardWithMenu />
      <Stack direction="row" spacing={3} sx={{ alignItems: 'center' }}>
        {SIZES.map((size) => (
          <IconButton key={size} size={size} aria-label={t('Изменить', 'Edit')}>
            <EditIcon />
          </IconButton>
        ))}
      </Stack>
    </Columns>
  );
}
