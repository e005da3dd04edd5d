import Box from '@mui/material/Box';
import ButtonBase from '@mui/material/ButtonBase';
import Grid from '@mui/material/Grid';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CardWithContextMenu } from '~/components/lists/items/CardWithContextMenu';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import { useSize } from '~/components/theme/sizes/useSize';
import { clampLines } from '~/components/theme/clampLines';
import { getText } from '../display/ValueText';
import { RowMenu } from '../list/RowMenu';
import { ViewChipField } from '../list/ViewChipField';
import { ViewUserAvatarGroup } from '../list/ViewUserAvatarGroup';
import type { GridRenderItem } from './GridRenderItem';
import type { GridViewPresenter } from './GridViewPresenter';
import { GridViewTitle } from './GridViewTitle';
import { ViewImageField } from './ViewImageField';

interface Props {
  item: GridRenderItem;
  /** The width of the card, in twelfths of a row. */
  size: number;
  presenter: GridViewPresenter;
}

const CHIP_COUNT = 4;
const CHIPS_WIDTH_PX = 296;

const CARD = {
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'stretch',
  justifyContent: 'flex-start',
  gap: 1.5,
  width: '100%',
  height: '100%',
  p: 2,
  border: 1,
  borderColor: 'divider',
  borderRadius: CORNER_RADIUS.MEDIUM,
  bgcolor: 'background.paper',
  textAlign: 'left',
  '&:hover': { borderColor: 'grey.400' },
} as const;

/** Three lines, also if the text is shorter, so that the cards of a row stay aligned. */
const DESCRIPTION = {
  ...clampLines(3),
  height: '4.5em',
  lineHeight: 1.5,
};

const CHIPS = { display: 'flex', flexWrap: 'wrap', gap: 0.5, width: CHIPS_WIDTH_PX, maxWidth: '100%' };
const CHIP = { display: 'flex', maxWidth: 'calc(50% - 4px)' };

export const GridViewItem = observer(({ item, size, presenter }: Props) => {
  const { id, title, caption, topChip, description, images, users = [], chips = [] } = item;
  const [cell, setCell] = useState<HTMLElement | null>(null);
  const width = useSize(cell)?.width ?? 0;
  const heading = <GridViewTitle title={title} caption={caption} />;
  return (
    <Grid ref={setCell} size={size} data-ui-test="viewItem">
      <CardWithContextMenu
        disabled={presenter.isContextMenuDisabled}
        menuItems={<RowMenu item={item} presenter={presenter} />}
      >
        <ButtonBase
          component="div"
          disableRipple
          disabled={presenter.disabled}
          onClick={() => presenter.onClickItem(id)}
          sx={CARD}
        >
          <Box sx={{ display: 'flex', gap: 1, alignItems: 'center', justifyContent: 'space-between', minHeight: 40 }}>
            {topChip ? <ViewChipField chip={topChip} /> : heading}
            <ViewUserAvatarGroup users={users} />
          </Box>
          {topChip && heading}
          <Typography variant="body2" component="div" color="textSecondary" sx={DESCRIPTION}>
            {getText(description)}
          </Typography>
          {images && <ViewImageField field={images} width={width} getUrl={(image) => presenter.getImageUrl(image)} />}
          {chips.length > 0 && (
            <Box sx={CHIPS}>
              {chips.slice(0, CHIP_COUNT).map((chip, index) => (
                <Box key={index} sx={CHIP}>
                  <ViewChipField chip={chip} />
                </Box>
              ))}
            </Box>
          )}
        </ButtonBase>
      </CardWithContextMenu>
    </Grid>
  );
});
