import { darken, getContrastRatio } from '@mui/material/styles';
import Typography, { type TypographyProps } from '@mui/material/Typography';
import { useMemo } from 'react';
import { StringUtils } from '~/kernel/text/StringUtils';
import { COMMON_COLOR } from '../theme/colors/COMMON_COLOR';
import { Avatar } from './Avatar';
import { AvatarSize } from './AvatarSize';

interface Props {
  name?: string;
  size?: AvatarSize;
  className?: string;
  style?: React.CSSProperties;
  'aria-hidden'?: boolean;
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

/** The colour derived from a name may be too light for white letters. */
function darkenForText(color: string): string {
  const steps = [0, 0.1, 0.2, 0.3, 0.4, 0.5, 0.6].map((share) => darken(color, share));
  return steps.find((step) => getContrastRatio(COMMON_COLOR.WHITE, step) >= 4.5) ?? steps.at(-1)!;
}

/** The avatar of a person without a photo: the initials on a colour derived from the name. */
export function LetterUserAvatar({ name = '', size = AvatarSize.Medium, style, ...props }: Props) {
  const initials = useMemo(() => StringUtils.getFirstLetters(name).toUpperCase().slice(0, 2), [name]);
  const backgroundColor = useMemo(() => darkenForText(StringUtils.toColor(name)), [name]);
  return (
    <Avatar {...props} size={size} style={{ backgroundColor, ...style }}>
      <Typography component="span" {...LETTERS[size]} sx={{ color: 'common.white' }}>
        {initials}
      </Typography>
    </Avatar>
  );
}
