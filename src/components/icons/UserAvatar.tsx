import Box from '@mui/material/Box';
import { translate } from '~/i18n/translate';
import { Avatar } from './Avatar';
import type { AvatarSize } from './AvatarSize';
import { CaptionBadge } from './CaptionBadge';
import { LetterUserAvatar } from './LetterUserAvatar';

interface Props {
  /** The address of the photo. */
  avatar?: string | null;
  name?: string;
  size?: AvatarSize;
  isArchivedUser?: boolean;
  /** The name is written beside the avatar. Screen readers then read only the written name. */
  isNameBeside?: boolean;
  className?: string;
  style?: React.CSSProperties;
}

export const UserAvatar = ({ avatar, name, size, isArchivedUser, isNameBeside, className, style }: Props) => (
  <Box className={className} style={style} sx={{ position: 'relative', maxWidth: 40, maxHeight: 40 }}>
    {name && !avatar ? (
      <LetterUserAvatar name={name} size={size} aria-hidden={isNameBeside} />
    ) : (
      <Avatar src={avatar ?? undefined} alt={name} size={size} aria-hidden={isNameBeside} />
    )}
    {isArchivedUser && (
      <CaptionBadge
        label={translate.getTranslate('project.archiveNoun')}
        style={{ position: 'absolute', bottom: 0, left: '50%', transform: 'translate(-50%, 50%)' }}
      />
    )}
  </Box>
);
