import { crc32, deflateSync } from 'node:zlib';

/** Small real files, so that viewers, galleries and plans have something to open. */

export type Colour = readonly [red: number, green: number, blue: number];

/** A striped picture whose colour follows from the name. */
export function png(name: string): Buffer {
  const color = crc32(name);
  return picture(320, 240, (x, y) => {
    const light = (x + y) % 80 < 40 ? 96 : 128;
    const channel = (shift: number) => light + ((color >> shift) & 0x7f);
    return [channel(0), channel(8), channel(16)];
  });
}

export function picture(width: number, height: number, colourAt: (x: number, y: number) => Colour): Buffer {
  const rows = Buffer.alloc(height * (1 + width * 3));
  for (let y = 0; y < height; y += 1) {
    for (let x = 0; x < width; x += 1) rows.set(colourAt(x, y), y * (1 + width * 3) + 1 + x * 3);
  }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header.set([8, 2], 8); // 8 bits for each of red, green and blue
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    pngChunk('IHDR', header),
    pngChunk('IDAT', deflateSync(rows)),
    pngChunk('IEND', Buffer.alloc(0)),
  ]);
}

function pngChunk(type: string, data: Buffer): Buffer {
  const content = Buffer.concat([Buffer.from(type, 'latin1'), data]);
  const length = Buffer.alloc(4);
  length.writeUInt32BE(data.length);
  const checksum = Buffer.alloc(4);
  checksum.writeUInt32BE(crc32(content));
  return Buffer.concat([length, content, checksum]);
}

/** A page A4 with lines of text for each list; the title stands on all of them. */
export function pdf(title: string, pages: readonly (readonly string[])[]): Buffer {
  return pdfOf(
    pages.map((lines) => [
      pdfText(title, 60, 780, 20),
      ...lines.map((line, index) => pdfText(line, 60, 740 - index * 20, 12)),
    ]),
  );
}

type Room = [name: string, x: number, y: number, width: number, height: number];

const ROOMS: readonly Room[] = [
  ['Technik', 60, 520, 200, 200],
  ['Lager', 260, 520, 270, 200],
  ['Flur', 60, 420, 470, 100],
  ['Werkstatt', 60, 120, 300, 300],
  ['Treppe', 360, 120, 170, 300],
];

const DOOR = 30;

/** A floor plan with a page A4 for each floor. */
export function plan(title: string, floors: readonly string[]): Buffer {
  return pdfOf(
    floors.map((floor) => [
      pdfText(`${title}, ${floor}`, 60, 780, 20),
      '3 w',
      ...ROOMS.flatMap(([name, x, y, width, height]) => [
        `${x} ${y} ${width} ${height} re S`,
        pdfText(name, x + 15, y + height - 25, 12),
      ]),
      // Doors are gaps in the walls.
      '1 1 1 RG 5 w',
      ...ROOMS.filter(([name]) => name !== 'Flur').map(([, x, y]) => {
        const wall = y < 420 ? 420 : 520;
        return `${x + 60} ${wall} m ${x + 60 + DOOR} ${wall} l S`;
      }),
    ]),
  );
}

function pdfText(text: string, x: number, y: number, size: number): string {
  return `BT /F1 ${size} Tf ${x} ${y} Td (${text.replace(/[\\()]/g, '\\$&')}) Tj ET`;
}

/** A file of pages, each given as its drawing operators. */
function pdfOf(pages: readonly (readonly string[])[]): Buffer {
  const FIRST_PAGE = 4; // behind the catalogue, the list of pages and the font
  const numberOf = (index: number) => FIRST_PAGE + index * 2;
  const kids = pages.map((_page, index) => `${numberOf(index)} 0 R`).join(' ');
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Kids [${kids}] /Count ${pages.length} /MediaBox [0 0 595 842] >>`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>',
    ...pages.flatMap((drawing, index) => {
      const content = drawing.join('\n');
      return [
        `<< /Type /Page /Parent 2 0 R /Contents ${numberOf(index) + 1} 0 R /Resources << /Font << /F1 3 0 R >> >> >>`,
        `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
      ];
    }),
  ];
  let file = '%PDF-1.4\n';
  const offsets = objects.map((object, index) => {
    const offset = file.length;
    file += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return `${String(offset).padStart(10, '0')} 00000 n \n`;
  });
  const table = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${offsets.join('')}`;
  const trailer = `trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`;
  return Buffer.from(file + table + trailer, 'latin1');
}
