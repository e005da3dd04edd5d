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

const Address = ({ text }: { text: string }) => (
  <Link
    href={text}
    target="_blank"
    rel="noreferrer"
    color="inherit"
    onClick={Helper.isNative ? openOnPhone : undefined}
  >
    {text}
  </Link>
);

/** What somebody has typed. Only web addresses that the app may follow become links. */
export function TextType({ body = {}, type }: Props) {
  const text = (type === PostType.Link ? body.link : body.message) ?? '';
  // A pasted list of addresses is one link post, too.
  const pieces = type === PostType.Link ? text.split(/(\s+)/) : [text];
  const isFollowed = (piece: string) => type === PostType.Link && isLink(piece) && canFollow(piece);
  return (
    <Typography sx={{ whiteSpace: 'pre-wrap', overflowWrap: 'anywhere' }}>
      {pieces.map((piece, index) => (isFollowed(piece) ? <Address key={index} text={piece} /> : piece))}
    </Typography>
  );
}
