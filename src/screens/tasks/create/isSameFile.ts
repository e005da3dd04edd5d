/** Compares the contents too: phones give many photos the same name. */
export async function isSameFile(a: File, b: File): Promise<boolean> {
  if (a.name !== b.name || a.size !== b.size || a.lastModified !== b.lastModified) return false;
  const [bytes, others] = (await Promise.all([a.arrayBuffer(), b.arrayBuffer()])).map((each) => new Uint8Array(each));
  return bytes!.every((byte, index) => byte === others![index]);
}
