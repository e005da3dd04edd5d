const FINGER_PX = 44;

/** Lays an absolute box over its parent, and on beyond it where that is smaller than a finger. */
export const fingerBox = {
  top: `min(0px, 50% - ${FINGER_PX / 2}px)`,
  left: `min(0px, 50% - ${FINGER_PX / 2}px)`,
  width: `max(100%, ${FINGER_PX}px)`,
  height: `max(100%, ${FINGER_PX}px)`,
};

/** Makes a control of any size take touches as if it were as large as a finger. */
export const touchArea = {
  position: 'relative',
  '&::after': { content: '""', position: 'absolute', ...fingerBox },
} as const;
