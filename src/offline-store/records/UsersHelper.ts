/** By a user's id followed by a size: the address of his picture, or false when it has to be made anew. */
const avatarChanges: Record<string, string | false> = {};

export const UsersHelper = {
  getAvatarChangeMap: () => avatarChanges,
};
