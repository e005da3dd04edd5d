/** Avatar addresses by user id plus size; false when the address has to be rebuilt. */
const avatarChanges: Record<string, string | false> = {};

export const UsersHelper = {
  getAvatarChangeMap: () => avatarChanges,
};
