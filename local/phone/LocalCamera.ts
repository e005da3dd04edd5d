import type { PhoneCamera, PictureOptions } from '~/kernel/bridge/PhoneBridge';
import { askInDialog } from './askInDialog';
import type { Faults } from './Faults';
import type { LocalFiles } from './LocalFiles';
import { make } from './make';

const [WIDTH, HEIGHT] = [4000, 3000];
const CANCELLED = 'Camera cancelled';
const NO_ROOM = { title: 'Camera', message: 'The phone has no room for a photo.', buttons: ['OK'] };

/** A wall with its number and a crack that differs from photo to photo. */
function drawWall(canvas: HTMLCanvasElement, number: number): void {
  const { width, height } = canvas;
  const context = canvas.getContext('2d')!;
  context.fillStyle = `hsl(${30 + number * 11} 18% 72%)`;
  context.fillRect(0, 0, width, height);
  for (let spot = 0; spot < 4000; spot++) {
    context.fillStyle = `rgb(0 0 0 / ${Math.random() * 0.08})`;
    context.fillRect(Math.random() * width, Math.random() * height, width / 90, height / 90);
  }
  context.lineWidth = width / 250;
  context.beginPath();
  for (let x = 0; x <= width; x += width / 40) context.lineTo(x, height * (0.5 + (Math.random() - 0.5) * 0.12));
  context.stroke();
  context.fillStyle = 'black';
  context.font = `${height / 12}px sans-serif`;
  context.fillText(`№ ${number}`, width / 30, height / 8);
}

/** Takes photos by itself, as JPEG files in the phone's album. A fault at "getPicture" is a user who cancels. */
export class LocalCamera implements PhoneCamera {
  constructor(
    private readonly files: LocalFiles,
    private readonly faults: Faults,
  ) {}

  async getPicture(options: PictureOptions): Promise<string> {
    try {
      return await this.take(options);
    } catch {
      // Only the camera can tell the user: the app takes any failure for a user who cancels.
      if (this.faults.isDiskFull) await askInDialog(NO_ROOM);
      throw CANCELLED;
    }
  }

  private async take({ quality, targetWidth = WIDTH, targetHeight = HEIGHT }: PictureOptions): Promise<string> {
    const scale = Math.min(1, targetWidth / WIDTH, targetHeight / HEIGHT);
    const canvas = make('canvas', { width: WIDTH * scale, height: HEIGHT * scale });
    const album = `${this.files.storageFolder}album`;
    await this.files.getFolder(album, { create: true });
    const number = (await this.files.list(album)).length + 1;
    const address = `${album}/IMG_${String(number).padStart(4, '0')}.jpg`;
    const run = async () => {
      drawWall(canvas, number);
      // `toBlob` waits until the page is idle: for seven seconds while something moves on a computer without a graphics
      // card.
      const photo = await fetch(canvas.toDataURL('image/jpeg', quality / 100));
      await this.files.write(address, await photo.blob());
      return address;
    };
    return this.faults.run({ name: 'getPicture', address, run });
  }
}
