/** Loads pictures for the app. */
export const ImageLoaderEngine = {
  load(address: string, callback: (failed: boolean, image: HTMLImageElement) => void): void {
    const image = new Image();
    image.onload = () => callback(false, image);
    image.onerror = () => callback(true, image);
    image.src = address;
  },
};
