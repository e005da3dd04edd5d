import { expect, onTestFinished, test } from 'vitest';
import type { LayerRecord, ObjectRecord, SheetManifest } from '~/drawing-core/sheet/SheetManifest';
import { newId } from '../../state/newId.ts';
import { sheets } from '../../sample/places.ts';
import { serveApi } from '../../http/serveApi.ts';

test('every sheet of the sample has a folder whose manifest tells the truth about its chunks', async () => {
  const server = await serveApi();
  onTestFinished(() => server.close());
  for (const sheet of Object.values(sheets)) {
    const get = (file: string) => fetch(`${server.url}/s/main/storage/${sheet.urlConverted as string}/${file}`);
    const read = async <Content>(file: string) => (await (await get(file)).json()) as Content;
    const manifest = await read<Required<SheetManifest>>('manifest.json');
    expect(manifest.info).toMatchObject(sheet.size as object);
    expect(sheet.options).toMatchObject({ scale: manifest.info['units-scale'] });

    const texts: unknown[] = [];
    for (const chunk of manifest.formats.html5['drawing-chunks']!) {
      const records = await read<LayerRecord[]>(`html5/${chunk}`);
      const listed = manifest['drawing-chunks-to-layers-map'][chunk]!.map(
        (index) => Object.values(manifest.layers)[+index]!.name,
      );
      expect(records.map(({ layerName }) => layerName)).toEqual(listed);
      texts.push(...records.flatMap(({ figures }) => figures).map((figure) => 'text' in figure! && figure.text));
    }
    expect(texts).toContain(sheet.name);

    const objects = await Promise.all(
      manifest.formats.html5['object-chunks']!.map((chunk) => read<ObjectRecord[]>(`html5/${chunk}`)),
    );
    expect(objects.flat().map(({ id }) => id)).toEqual(Object.values(manifest.objects).map(({ id }) => id));
    expect((await get('thumbnail.png')).headers.get('Content-Type')).toBe('image/png');
    expect((await get('html5/drawing-99.json')).status).toBe(404);
  }
  const ofUpload = await fetch(`${server.url}/s/main/storage/sheets/${newId()}/html5/drawing-0.json`);
  expect(await ofUpload.text()).toContain('"layerName":"Walls"');
});

test('a folder can lack what a storage may lose', async () => {
  const server = await serveApi();
  onTestFinished(() => server.close());
  const get = (path: string) => fetch(`${server.url}/s/main/storage/sheets/cafm-2-${path}`);
  const manifest = (await (await get('incomplete/manifest.json')).json()) as SheetManifest;
  const chunk = `html5/${manifest.formats.html5['drawing-chunks']!.at(-1)}`;
  expect((await get(`incomplete/${chunk}`)).status).toBe(404);
  expect(await (await get(`busy/${chunk}`)).json()).toHaveProperty('error');
  expect((await get('lost/manifest.json')).status).toBe(404);
});
