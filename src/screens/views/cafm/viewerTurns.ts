interface ViewerUser {
  startViewer(): void;
  stopViewer(): void;
}

let users: readonly ViewerUser[] = [];

/** There is one viewer, but a form can open a drawing over another. The latest has the viewer. */
export const viewerTurns = {
  take(user: ViewerUser): void {
    users.at(-1)?.stopViewer();
    users = [...users, user];
    user.startViewer();
  },

  /** Gives the viewer back to the one who had it before. */
  leave(user: ViewerUser): void {
    const isUsing = users.at(-1) === user;
    users = users.filter((each) => each !== user);
    if (!isUsing) return;
    user.stopViewer();
    users.at(-1)?.startViewer();
  },
};
