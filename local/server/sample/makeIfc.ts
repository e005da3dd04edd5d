/** Corner, then size, in metres; z points up. */
type Box = readonly [x: number, y: number, z: number, width: number, depth: number, height: number];

interface Part {
  /** The class of the building element, such as "IfcColumn". */
  type: string;
  color: readonly [red: number, green: number, blue: number];
  boxes: readonly Box[];
}

const range = (count: number) => Array.from({ length: count }, (_, index) => index);

/** The concrete frame of a house: columns and slabs, storey by storey. */
function makeFrame(): Part[] {
  const [storeys, bays, rows, pitch, height] = [4, 5, 3, 6, 3.3];
  const columns = range(storeys).flatMap((storey) =>
    range(bays + 1).flatMap((bay) =>
      range(rows + 1).map((row): Box => [
        bay * pitch - 0.2,
        row * pitch - 0.2,
        storey * height,
        0.4,
        0.4,
        height - 0.2,
      ]),
    ),
  );
  const slabs = range(storeys).map((storey): Box => [
    -0.6,
    -0.6,
    (storey + 1) * height - 0.2,
    bays * pitch + 1.2,
    rows * pitch + 1.2,
    0.2,
  ]);
  const shaft: Box[] = [
    [12.5, 6.5, 0, 0.2, 4, storeys * height + 1],
    [17.3, 6.5, 0, 0.2, 4, storeys * height + 1],
    [12.5, 10.5, 0, 5, 0.2, storeys * height + 1],
  ];
  return [
    { type: 'IfcColumn', color: [0.62, 0.64, 0.66], boxes: columns },
    { type: 'IfcSlab', color: [0.8, 0.79, 0.75], boxes: slabs },
    { type: 'IfcWall', color: [0.75, 0.45, 0.3], boxes: shaft },
  ];
}

/** Two boilers, a tank and the pipes between them. */
const makeBoilerRoom = (): Part[] => [
  { type: 'IfcSlab', color: [0.7, 0.7, 0.7], boxes: [[0, 0, -0.2, 8, 6, 0.2]] },
  {
    type: 'IfcBuildingElementProxy',
    color: [0.15, 0.4, 0.65],
    boxes: [
      [1, 3.5, 0, 1.2, 1.6, 1.9],
      [3, 3.5, 0, 1.2, 1.6, 1.9],
    ],
  },
  { type: 'IfcBuildingElementProxy', color: [0.85, 0.55, 0.15], boxes: [[5.8, 3.7, 0, 1.2, 1.2, 2.4]] },
  {
    type: 'IfcBuildingElementProxy',
    color: [0.75, 0.2, 0.15],
    boxes: [
      [1.5, 4.2, 1.9, 0.15, 0.15, 0.6],
      [3.5, 4.2, 1.9, 0.15, 0.15, 0.6],
      [1.5, 4.2, 2.5, 5, 0.15, 0.15],
    ],
  },
];

/** A building model as text, each of whose elements is a box. */
function writeIfc(parts: readonly Part[]): string {
  const lines: string[] = [];
  const add = (entity: string) => `#${lines.push(`#${lines.length + 1}=${entity};`)}`;
  let elements = 0;
  const toId = () => `'${String(++elements).padStart(22, '0')}'`;
  const point = (...numbers: number[]) => add(`IFCCARTESIANPOINT((${numbers.map((each) => each.toFixed(3)).join()}))`);

  const origin = add(`IFCAXIS2PLACEMENT3D(${point(0, 0, 0)},$,$)`);
  const context = add(`IFCGEOMETRICREPRESENTATIONCONTEXT($,'Model',3,1.0E-5,${origin},$)`);
  const metre = add('IFCSIUNIT(*,.LENGTHUNIT.,$,.METRE.)');
  add(`IFCPROJECT(${toId()},$,'Sample',$,$,$,$,(${context}),${add(`IFCUNITASSIGNMENT((${metre}))`)})`);
  const up = add('IFCDIRECTION((0.,0.,1.))');

  for (const { type, color, boxes } of parts) {
    const colour = add(`IFCCOLOURRGB($,${color.map((each) => each.toFixed(2)).join()})`);
    const shading = add(`IFCSURFACESTYLESHADING(${colour},0.)`);
    const style = add(`IFCSURFACESTYLE($,.BOTH.,(${shading}))`);
    for (const [x, y, z, width, depth, height] of boxes) {
      const middle = add(`IFCAXIS2PLACEMENT2D(${point(width / 2, depth / 2)},$)`);
      const profile = add(`IFCRECTANGLEPROFILEDEF(.AREA.,$,${middle},${width.toFixed(3)},${depth.toFixed(3)})`);
      const solid = add(`IFCEXTRUDEDAREASOLID(${profile},${origin},${up},${height.toFixed(3)})`);
      add(`IFCSTYLEDITEM(${solid},(${style}),$)`);
      const shape = add(`IFCSHAPEREPRESENTATION(${context},'Body','SweptSolid',(${solid}))`);
      const place = add(`IFCLOCALPLACEMENT($,${add(`IFCAXIS2PLACEMENT3D(${point(x, y, z)},$,$)`)})`);
      const definition = add(`IFCPRODUCTDEFINITIONSHAPE($,$,(${shape}))`);
      add(`${type.toUpperCase()}(${toId()},$,$,$,$,${place},${definition},$,$)`);
    }
  }
  return [
    'ISO-10303-21;',
    'HEADER;',
    "FILE_DESCRIPTION((''),'2;1');",
    "FILE_NAME('','2026-07-01T00:00:00',(''),(''),'','','');",
    "FILE_SCHEMA(('IFC4'));",
    'ENDSEC;',
    'DATA;',
    ...lines,
    'ENDSEC;',
    'END-ISO-10303-21;',
  ].join('\n');
}

/** A small building model, which differs by the name of the file. */
export const makeIfc = (path: string): string => writeIfc(path.includes('Boiler') ? makeBoilerRoom() : makeFrame());
