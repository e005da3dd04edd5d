import { entityClass } from '~/data/core/entity/entityClass';
import { flag, record, text, time } from '~/data/core/entity/fields';
import { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { ObjectType } from '~/vocabulary/ObjectType';

/** One member, named by the post's kind; files are named by the ids of their documents. */
export interface PostBody {
  message?: string;
  link?: string;
  attachments?: string[];
}

/** A copy of the user's record. */
export interface PostAuthor {
  id: string;
  name?: string;
  organization?: string;
  /** A full address, or empty. */
  avatar: string;
}

/** A post of a feed, with what is shown of its author. */
export class Post extends entityClass(ObjectType.FEED, TypedIdentifiable, {
  feedId: text,
  groupId: text,
  /** Missing when nobody has written the post, or a user who is not known here. */
  user: record<PostAuthor>(),
  isMyMessage: flag,
  body: record<PostBody>(),
  createdDate: time,
  /** A `PostType`. */
  typeOfPost: text,
  /** Written by the server about something that has happened. */
  isSystem: flag,
}) {}
