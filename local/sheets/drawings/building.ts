/** The sample building in millimetres: rooms on both sides of a corridor. A large floor has many such wings. */
export const building = {
  BAY: 6000,
  ROOM_DEPTH: 7200,
  CORRIDOR: 2400,
  DEPTH: 16_800,
  OUTER_WALL: 500,
  /** Where the first axes cross on the paper. */
  LEFT: 5800,
  TOP: 2900,
  /** From one wing to the next, with room for the dimensions between them. */
  WING_STEP: 23_000,
} as const;
