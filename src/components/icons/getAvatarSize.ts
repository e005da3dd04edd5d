import { AvatarSize } from './AvatarSize';

export const getAvatarSize = (size?: number) => ({
  isExtraExtraSmall: size === AvatarSize.ExtraExtraSmall,
  isExtraSmall: size === AvatarSize.ExtraSmall,
  isSmall: size === AvatarSize.Small,
  isMedium: size === AvatarSize.Medium,
  isLarge: size === AvatarSize.Large,
});
