/*
 * Shows avatars of one name in five sizes, then user avatars in several states beside a caption
 * badge. The tooltip of a size comes from the flags that getAvatarSize returns: the first one that
 * is truthy gives its key, and if none is, the span has no title.
 */
import { AvatarSize } from '~/components/icons/AvatarSize';
import { CaptionBadge } from '~/components/icons/CaptionBadge';
import { getAvatarSize } from '~/components/icons/getAvatarSize';
import { LetterUserAvatar } from '~/components/icons/LetterUserAvatar';
import { UserAvatar } from '~/components/icons/UserAvatar';
import { t } from '../t';
import { Row } from './Row';

const SIZES = [
  AvatarSize.ExtraExtraSmall,
  AvatarSize.ExtraSmall,
  AvatarSize.Small,
  AvatarSize.Medium,
  AvatarSize.Large,
];

/** The name of a size, such as "isSmall". */
const nameOf = (size: AvatarSize) => Object.entries(getAvatarSize(size)).find(([, isOwn]) => isOwn)?.[0];

/**
 * The size doubles as the React key. In the second row one avatar has no props at all, which shows
 * the look without a name or picture.
 */
export const People = () => (
  <>
    <Row>
      {SIZES.map((size) => (
        <span key={size} title={nameOf(size)}>
          <LetterUserAvatar name={t('Иван Петров', 'Anna Lee')} size={size} />
        </span>
      ))}
    </Row>
    <Row>
      <UserAvatar name={t('Мария Соколова', 'Maria Sokolova')} />
      <UserAvatar name={t('Олег Ким', 'Oleg Kim')} isArchivedUser />
      <UserAvatar name={t('Ольга Белова', 'Olga Belova')} avatar="/mark.svg" />
      <UserAvatar />
      <CaptionBadge label={t('Архив', 'Archive')} />
    </Row>
  </>
);
