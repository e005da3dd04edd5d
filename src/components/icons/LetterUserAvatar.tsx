import Typography, { type TypographyProps } from '@mui/material/Typography';
import { useMemo } from 'react';
import { StringUtils } from '~/kernel/text/StringUtils';
import { Avatar } from './Avatar';
import { AvatarSize } from './AvatarSize';

interface Props {
  name?: string;
  size?: AvatarSize;
  className?: string;
  style?: React.CSSProperties;
}

const letters = (fontSize: number, lineHeight: number): TypographyProps => ({
  style: { fontSize, lineHeight: `${lineHeight}px`, fontWeight: 500 },
});

const LETTERS: Readonly<Record<AvatarSize, TypographyProps>> = {
  [AvatarSize.ExtraExtraSmall]: letters(8, 12),
  [AvatarSize.ExtraSmall]: letters(10, 12),
  [AvatarSize.Small]: { variant: 'caption' },
  [AvatarSize.Medium]: { variant: 'body1' },
  [AvatarSize.Large]: letters(20, 24),
};

/** A person without a photo: the initials on the colour of the name. */
export function LetterUserAvatar({ name = '', size = AvatarSize.Medium, className, style }: Props) {
  const initials = useMemo(() => StringUtils.getFirstLetters(name).toUpperCase().slice(0, 2), [name]);
  const backgroundColor = useMemo(() => StringUtils.toColor(name), [name]);
  return (
    <Avatar size={size} className={className} style={{ backgroundColor, ...style }}>
      {/* The colour may be a light one. */}
      <Typography component="span" {...LETTERS[size]} sx={{ color: 'common.white', textShadow: '0 0 3px #000a' }}>
        {initials}
      </Typography>
    </Avatar>
  );
}
