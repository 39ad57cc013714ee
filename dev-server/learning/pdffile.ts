/** A PDF of these objects, numbered from 1; the first is its catalogue. Each character stands for one byte. */
export function pdfFile(objects: readonly string[]): Buffer {
  let file = '%PDF-1.5\n';
  const places = objects.map((object, index) => {
    const place = String(file.length).padStart(10, '0');
    file += `${index + 1} 0 obj${object}\nendobj\n`;
    return `${place} 00000 n \n`;
  });
  const start = file.length;
  file += `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${places.join('')}`;
  file += `trailer<</Size ${objects.length + 1}/Root 1 0 R>>\nstartxref\n${start}\n%%EOF`;
  return Buffer.from(file, 'latin1');
}
