import { Hono } from 'hono';
import { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Env } from '../../Env.ts';
import type { Item } from '../../state/Item.ts';
import { newId } from '../../state/newId.ts';
import { Refusal } from '../../http/Refusal.ts';
import { jsonBody } from '../../http/requestBody.ts';
import { changesOf } from '../../http/resource.ts';
import { feeds } from '../../sample/feeds.ts';
import { shape } from '../../state/shape.ts';
import type { Space } from '../../state/Space.ts';
import { Topic } from '../../Topic.ts';

const newPost = shape.record({
  id: shape.optional(shape.text),
  feedId: shape.text,
  type: shape.text,
  body: shape.record({}),
});

/** Outside, `type` is the kind of the post. The store needs it for the type of the item. */
const toPost = ({ kind, ...post }: Item) => ({ ...post, type: kind });

const postsOf = (space: Space, feedId: string) =>
  space.items
    .ofType(ObjectType.FEED)
    .filter((post) => post.feedId === feedId)
    .toSorted((a, b) => a.createdDate! - b.createdDate!);

function findPost(space: Space, id: string): Item {
  const post = space.items.get(ObjectType.FEED, id);
  if (!post) throw Refusal.missing();
  return post;
}

/** Posts are read by the time of their creation, so no two of a feed may have the same. */
const routes = new Hono<Env>()
  .get('/feeds/:id/posts', (c) => {
    const posts = postsOf(c.var.space, c.req.param('id'));
    const { mode, timestamp = Infinity, before = 0, after = 0 } = c.req.query();
    if (mode !== 'timestamp') return c.json(posts.map(toPost));
    const next = posts.findIndex(({ createdDate }) => createdDate! >= Number(timestamp));
    const middle = next < 0 ? posts.length : next;
    return c.json(posts.slice(Math.max(0, middle - Number(before)), middle + Number(after)).map(toPost));
  })
  .post('/posts', async (c) => {
    const { space, rights } = c.var;
    const { id = newId(), type: kind, ...fields } = await jsonBody(c, newPost);
    if (space.items.get(ObjectType.FEED, id)) return c.json(id);
    const createdDate = Math.max(Date.now(), (postsOf(space, fields.feedId).at(-1)?.createdDate ?? 0) + 1);
    const post = { ...fields, id, type: ObjectType.FEED, kind, isSystem: false, authorId: rights.userId, createdDate };
    space.items.put(post);
    changesOf(c, 'platform').announce(EventType.CREATE, post, { feedId: fields.feedId });
    return c.json(id);
  })
  .get('/posts/:id', (c) => c.json(toPost(findPost(c.var.space, c.req.param('id')))))
  .delete('/posts/:id', (c) => {
    const post = findPost(c.var.space, c.req.param('id'));
    if (post.authorId !== c.var.rights.userId) throw Refusal.forbidden();
    changesOf(c, 'platform').erase(post);
    return c.json(true);
  });

export const feed = new Topic({ platform: { '/feed': routes }, sample: () => ({ items: feeds }) });
