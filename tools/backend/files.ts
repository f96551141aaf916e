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

/** One page A4 with a title and lines of text. */
export function pdf(title: string, lines: readonly string[]): Buffer {
  return pdfPage([
    pdfText(title, 780, 20),
    ...lines.map((line, index) => pdfText(line, 740 - index * 20, 12)),
  ]);
}

/** One page A4 with the walls of a few rooms. */
export function plan(title: string): Buffer {
  const walls = ['60 120 470 600', '60 420 220 300', '280 420 250 300', '60 120 320 300'];
  return pdfPage([pdfText(title, 780, 20), '3 w', ...walls.map((wall) => `${wall} re S`)]);
}

function pdfText(text: string, y: number, size: number): string {
  return `BT /F1 ${size} Tf 60 ${y} Td (${text.replace(/[\\()]/g, '\\$&')}) Tj ET`;
}

function pdfPage(drawing: readonly string[]): Buffer {
  const content = drawing.join('\n');
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>',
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
