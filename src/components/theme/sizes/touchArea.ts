const FINGER_PX = 44;

/** Position and size of an absolute box that covers its parent, is centred on it, and is at least 44 px each way. */
export const fingerBox = {
  top: `min(0px, 50% - ${FINGER_PX / 2}px)`,
  left: `min(0px, 50% - ${FINGER_PX / 2}px)`,
  width: `max(100%, ${FINGER_PX}px)`,
  height: `max(100%, ${FINGER_PX}px)`,
};

/** Enlarges the touch target of a control to at least 44 px without changing its layout. */
export const touchArea = {
  position: 'relative',
  '&::after': { content: '""', position: 'absolute', ...fingerBox },
} as const;
