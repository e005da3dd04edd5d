import { type FlatMesh, IfcAPI, type PlacedGeometry } from 'web-ifc';
import wasmUrl from 'web-ifc/web-ifc.wasm?url';
import type { IfcMesh } from './IfcMesh';

/** Position and normal of a vertex. */
const VERTEX_LENGTH = 6;

type Piece = Omit<IfcMesh, 'color'>;

function place(vertices: Float32Array, indices: Uint32Array, at: readonly number[]): Piece {
  const count = vertices.length / VERTEX_LENGTH;
  const [positions, normals] = [new Float32Array(3 * count), new Float32Array(3 * count)];
  for (let vertex = 0; vertex < count; vertex++) {
    const [x, y, z, nx, ny, nz] = vertices.subarray(
      vertex * VERTEX_LENGTH,
      (vertex + 1) * VERTEX_LENGTH,
    ) as unknown as [number, number, number, number, number, number];
    for (let axis = 0; axis < 3; axis++) {
      const [a, b, c, moved] = [at[axis]!, at[axis + 4]!, at[axis + 8]!, at[axis + 12]!];
      positions[3 * vertex + axis] = a * x + b * y + c * z + moved;
      normals[3 * vertex + axis] = a * nx + b * ny + c * nz;
    }
  }
  // The array is a view of the engine's memory, which is about to be freed.
  return { positions, normals, indices: indices.slice() };
}

function join(pieces: readonly Piece[]): Piece {
  const sum = (lengthOf: (piece: Piece) => number) => pieces.reduce((total, piece) => total + lengthOf(piece), 0);
  const length = sum(({ positions }) => positions.length);
  const [positions, normals] = [new Float32Array(length), new Float32Array(length)];
  const indices = new Uint32Array(sum((piece) => piece.indices.length));
  let [vertices, corners] = [0, 0];
  for (const piece of pieces) {
    positions.set(piece.positions, vertices);
    normals.set(piece.normals, vertices);
    const first = vertices / 3;
    indices.set(
      piece.indices.map((index) => index + first),
      corners,
    );
    vertices += piece.positions.length;
    corners += piece.indices.length;
  }
  return { positions, normals, indices };
}

/** Few large meshes are drawn far faster than thousands of small ones. */
async function readMeshes(content: ArrayBuffer): Promise<IfcMesh[]> {
  const api = new IfcAPI();
  await api.Init(() => wasmUrl, true);
  const model = api.OpenModel(new Uint8Array(content), { COORDINATE_TO_ORIGIN: true });
  const byColor = new Map<string, { color: IfcMesh['color']; pieces: Piece[] }>();

  function take({ geometryExpressID, flatTransformation, color: { x, y, z, w } }: PlacedGeometry): void {
    const geometry = api.GetGeometry(model, geometryExpressID);
    const vertices = api.GetVertexArray(geometry.GetVertexData(), geometry.GetVertexDataSize());
    const indices = api.GetIndexArray(geometry.GetIndexData(), geometry.GetIndexDataSize());
    const color = [x, y, z, w] as const;
    const group = byColor.get(color.join()) ?? { color, pieces: [] };
    byColor.set(color.join(), group);
    group.pieces.push(place(vertices, indices, flatTransformation));
    geometry.delete();
  }

  api.StreamAllMeshes(model, ({ geometries }: FlatMesh) => {
    for (let index = 0; index < geometries.size(); index++) take(geometries.get(index));
  });
  return [...byColor.values()].map(({ color, pieces }) => ({ color, ...join(pieces) }));
}

self.onmessage = async ({ data }: MessageEvent<ArrayBuffer>) => {
  try {
    const meshes = await readMeshes(data);
    const transfer = meshes.flatMap(({ positions, normals, indices }) => [
      positions.buffer,
      normals.buffer,
      indices.buffer,
    ]);
    self.postMessage({ meshes }, { transfer });
  } catch (failure) {
    self.postMessage({ failure: String(failure) });
  }
};
