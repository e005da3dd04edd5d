/** A film would not fit into the memory of a phone as a whole. */
const PIECE_BYTES = 4_000_000;

const readPiece = async (file: File, from: number) =>
  new Uint8Array(await file.slice(from, from + PIECE_BYTES).arrayBuffer());

/** Compares the contents too: phones give many photos the same name. */
export async function isSameFile(a: File, b: File): Promise<boolean> {
  if (a.name !== b.name || a.size !== b.size || a.lastModified !== b.lastModified) return false;
  for (let from = 0; from < a.size; from += PIECE_BYTES) {
    const [piece, other] = await Promise.all([readPiece(a, from), readPiece(b, from)]);
    if (piece.some((byte, index) => byte !== other[index])) return false;
  }
  return true;
}
