/** Who gave an object a status, and when. */
export interface BimStatusModification {
  date?: number;
  userId?: string;
}
