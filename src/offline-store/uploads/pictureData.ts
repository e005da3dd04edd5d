const DATA_URL = /^data:/;

/** Without blocking the page, which `toDataURL` does for a large picture. */
export const canvasToBlob = (canvas: HTMLCanvasElement): Promise<Blob> =>
  new Promise((resolve, reject) =>
    canvas.toBlob((blob) => (blob ? resolve(blob) : reject(new Error('the picture is empty'))), 'image/jpeg'),
  );

/** Bare base64 text is taken for a JPEG. */
export async function dataUrlToBlob(text: string): Promise<Blob> {
  const response = await fetch(DATA_URL.test(text) ? text : `data:image/jpeg;base64,${text}`);
  return response.blob();
}

export const blobToDataUrl = (blob: Blob): Promise<string> =>
  new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error ?? new Error('the picture cannot be read'));
    reader.readAsDataURL(blob);
  });
