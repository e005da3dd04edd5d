import type { Words } from '../layers.ts';
import type { Pen } from '../Pen.ts';

/** `furnish` draws from the door's corner of the room, with y running towards the window. */
export interface RoomKind {
  name: Words;
  width: number;
  furnish(pen: Pen, width: number, depth: number): void;
}

const times = (count: number, draw: (index: number) => void) => {
  for (let index = 0; index < count; index++) draw(index);
};

function chair(pen: Pen, x: number, y: number, back: 1 | -1): void {
  pen.rect(x - 210, y - 200, 420, 400);
  pen.curve([x - 250, y + back * 200], [x, y + back * 400], [x + 250, y + back * 200]);
}

function desks(pen: Pen, width: number, depth: number): void {
  times(2, (row) => {
    const y = depth - 1200 - row * 1900;
    for (const x of [150, width - 1450]) {
      pen.rect(x, y, 1300, 700);
      pen.rect(x + 400, y + 480, 500, 60);
      chair(pen, x + 650, y - 300, -1);
    }
  });
  shelves(pen, width, 2100);
}

function shelves(pen: Pen, width: number, depth: number): void {
  times(Math.floor((depth - 200) / 900), (index) => {
    const y = 200 + index * 900;
    pen.rect(width - 600, y, 450, 900);
    pen.line([width - 600, y], [width - 150, y + 900]);
  });
}

function table(pen: Pen, width: number, depth: number): void {
  const seats = Math.floor((width - 1800) / 750);
  const left = (width - seats * 750) / 2;
  pen.rect(left, depth - 2700, seats * 750, 1200);
  times(seats, (seat) => {
    chair(pen, left + 375 + seat * 750, depth - 2980, -1);
    chair(pen, left + 375 + seat * 750, depth - 1220, 1);
  });
}

function kitchen(pen: Pen, width: number, depth: number): void {
  const x = width - 750;
  times(5, (index) => pen.rect(x, 200 + index * 600, 600, 600));
  times(4, (index) => pen.oval(x + 170 + (index % 2) * 260, 970 + (index >> 1) * 260, 100));
  pen.rect(x + 90, 2090, 420, 420);
  table(pen, width, depth);
}

function toilets(pen: Pen, width: number, depth: number): void {
  times(3, (index) => {
    const y = depth - 1200 - index * 1100;
    pen.line([width - 80, y], [width - 1400, y], [width - 1400, y + 350]);
    pen.rect(width - 280, y + 330, 200, 440);
    pen.oval(width - 560, y + 550, 280, 190);
  });
  times(2, (index) => {
    pen.rect(width - 530, 300 + index * 750, 450, 600);
    pen.oval(width - 320, 600 + index * 750, 150, 220);
  });
}

function stairs(room: Pen, width: number, depth: number): void {
  const pen = room.on('stairs');
  const [from, flight] = [depth - 4400, (width - 360) / 2];
  for (const x of [80, width - 80 - flight]) times(10, (step) => pen.rect(x, from + step * 300, flight, 300));
  const [up, down] = [80 + flight / 2, width - 80 - flight / 2];
  pen.line([up, from], [up, depth - 750], [down, depth - 750], [down, from]);
  pen.line([down - 120, from + 300], [down, from], [down + 120, from + 300]);
}

function bed(pen: Pen, width: number, depth: number): void {
  const y = depth - 3000;
  pen.rect(150, y, 2100, 1700);
  pen.line([800, y], [800, y + 1700]);
  for (const side of [0, 1]) {
    pen.rect(260, y + 150 + side * 780, 400, 620);
    pen.rect(150, y - 500 + side * 2250, 450, 450);
  }
  shelves(pen, width, 2900);
}

function sofa(pen: Pen, width: number, depth: number): void {
  const y = depth - 3400;
  pen.rect(150, y, 950, 2600);
  times(3, (seat) => pen.rect(380, y + 250 + seat * 700, 720, 700));
  pen.oval(2100, y + 1300, 400, 650);
  pen.rect(width - 600, y + 300, 450, 2000);
  shelves(pen, width, 2100);
}

export const roomKinds = {
  office: { name: ['Кабинет', 'Office'], width: 3600, furnish: desks },
  openSpace: { name: ['Офис', 'Open office'], width: 6000, furnish: desks },
  meeting: { name: ['Переговорная', 'Meeting room'], width: 6000, furnish: table },
  kitchen: { name: ['Кухня', 'Kitchen'], width: 3600, furnish: kitchen },
  toilets: { name: ['Санузел', 'Toilets'], width: 2400, furnish: toilets },
  store: { name: ['Кладовая', 'Store'], width: 2400, furnish: shelves },
  stairs: { name: ['Лестница', 'Stairs'], width: 3600, furnish: stairs },
  bedroom: { name: ['Спальня', 'Bedroom'], width: 3600, furnish: bed },
  living: { name: ['Гостиная', 'Living room'], width: 6000, furnish: sofa },
} as const satisfies Record<string, RoomKind>;
