import Link from '@mui/material/Link';
import Typography from '@mui/material/Typography';
import type { MouseEvent } from 'react';
import { openLink } from '~/kernel/device/outside/openLink';
import { Helper } from '~/kernel/Helper';
import { canFollow } from '~/kernel/text/canFollow';
import type { PostBody } from '~/entities/feed/Post';
import { PostType } from '~/entities/feed/PostType';
import { isLink } from './isLink';

interface Props {
  body?: PostBody;
  type?: string;
}

/** The web view of a phone opens no second window. */
function openOnPhone(event: MouseEvent<HTMLAnchorElement>): void {
  event.preventDefault();
  openLink(event.currentTarget.href);
}

/** What somebody has typed. Only a web address that the app may follow becomes a link. */
export function TextType({ body = {}, type }: Props) {
  const text = (type === PostType.Link ? body.link : body.message) ?? '';
  const isFollowed = type === PostType.Link && isLink(text) && canFollow(text);
  return (
    <Typography sx={{ whiteSpace: 'pre-wrap', overflowWrap: 'anywhere' }}>
      {isFollowed ? (
        <Link
          href={text}
          target="_blank"
          rel="noreferrer"
          color="inherit"
          onClick={Helper.isNative ? openOnPhone : undefined}
        >
          {text}
        </Link>
      ) : (
        text
      )}
    </Typography>
  );
}
