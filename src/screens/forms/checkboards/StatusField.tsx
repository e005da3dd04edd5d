import Button from '@mui/material/Button';
import IconButton from '@mui/material/IconButton';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { useId, useState } from 'react';
import { ActionMenuList } from '~/components/menus/ActionMenuList';
import { AdaptiveMenu } from '~/components/menus/AdaptiveMenu';
import { getScreenType } from '~/components/root/getScreenType';
import type { DictionaryValue } from '~/entities/dictionary/Dictionary';
import type { FormFieldProps } from '../custom-form/FormFieldProps';
import { words } from '../custom-form/words';
import { StatusIcon } from './StatusIcon';

export interface StatusFieldProps extends FormFieldProps<
  string | number,
  { getStatuses: () => readonly DictionaryValue[] }
> {
  /** There is room for the name on narrow screens too. */
  hasRoom?: boolean;
}

/** A button that shows the chosen status and opens the list of all. */
export const StatusField = observer((props: StatusFieldProps) => {
  const { schema, formData, options, disabled, readonly, hasRoom } = props;
  const { isWideScreen } = getScreenType();
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const [isOpen, setIsOpen] = useState(false);
  const menuId = useId();
  const statuses = options?.getStatuses() ?? [];
  const chosen = statuses.find(({ id }) => String(id) === String(formData));
  const label = [schema.title, chosen?.name].filter(Boolean).join(': ') || words.text('selectStatus.placeholder');
  const button = {
    ref: setAnchor,
    'aria-label': label,
    'aria-haspopup': 'menu',
    'aria-expanded': isOpen,
    'aria-controls': isOpen ? menuId : undefined,
    'data-ui-test': 'statusField',
    disabled: disabled || readonly,
    onClick: () => setIsOpen(true),
  } as const;
  return (
    <>
      {isWideScreen || hasRoom ? (
        <Button {...button} variant="outlined" startIcon={<StatusIcon status={chosen} />} sx={{ minWidth: 0 }}>
          <Typography component="span" noWrap color={chosen ? 'textPrimary' : 'textSecondary'}>
            {chosen ? chosen.name : words.text('selectStatus.placeholder')}
          </Typography>
        </Button>
      ) : (
        <IconButton {...button}>
          <StatusIcon status={chosen} />
        </IconButton>
      )}
      <AdaptiveMenu
        variant="popover"
        isOpen={isOpen}
        onClose={() => setIsOpen(false)}
        label={label}
        anchorEl={anchor}
        popoverProps={{ id: menuId, anchorOrigin: { vertical: 'bottom', horizontal: 'left' } }}
      >
        <ActionMenuList
          actions={statuses.map((status) => ({
            title: status.name ?? '',
            icon: <StatusIcon status={status} />,
            onClick: () => {
              props.onChange(String(status.id));
              props.onBlur(props.idSchema.$id);
            },
          }))}
          onClickActionMenuItem={() => setIsOpen(false)}
        />
      </AdaptiveMenu>
    </>
  );
});
