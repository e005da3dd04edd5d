/** "image" is only read: the app sends pictures as files. */
export const PostType = { Message: 'message', Link: 'link', Image: 'image', File: 'file' } as const;

export type PostType = (typeof PostType)[keyof typeof PostType];
