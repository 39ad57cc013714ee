import { guid } from '../../src/wire/random.ts';
import { forLearner, type Calls, type LearnerCall } from '../calls.ts';
import { fullName, type World } from '../world.ts';
import { pdfFile } from './pdffile.ts';

export type Certificate = {
  readonly organisation: string;
  readonly learner: string;
  readonly subject: string;
  readonly date: string;
  readonly score: string;
};

export const certificateCalls: Calls = {
  'POST Admin/V2/CertificateFile/View': forLearner(makeCertificate),
  'POST Admin/V2/CertificateFile/CertificateUrl': forLearner(makeCertificate),
  'GET v1/Certificate/Remove': forLearner(({ world, query }) => {
    world.notes.delete(`certificate/${query.text('CertificateName').split('/').pop()}`);
  }),
};

function makeCertificate({ world, tenant, learner, body }: LearnerCall): string {
  return keepCertificate(world, {
    organisation: tenant.name,
    learner: fullName(learner),
    subject: body.text('ModuleName'),
    date: body.text('ModuleDate'),
    score: body.text('ModuleScore'),
  });
}

/** Where the file can be read until it is removed, by whoever knows the address. */
export function keepCertificate(world: World, certificate: Certificate): string {
  const name = `certificate-${guid()}.pdf`;
  world.notes.set(`certificate/${name}`, certificate);
  return `/certificates/${name}`;
}

export const findCertificate = (world: World, name: string) =>
  world.notes.get(`certificate/${name}`) as Certificate | undefined;

/** A one-page PDF with the fonts that every reader has. They know Latin letters only. */
export function drawCertificate({ organisation, learner, subject, date, score }: Certificate): Buffer {
  const latin = (text: string) =>
    text
      .normalize('NFD')
      .replace(/\p{M}/gu, '')
      .replace(/[^\x20-\x7e]/g, '?')
      .replace(/[\\()]/g, '\\$&');
  const line = (text: string, size: number, y: number, font = 'F1') =>
    `BT /${font} ${size} Tf 80 ${y} Td (${latin(text)}) Tj ET`;
  const drawing = [
    '0.06 0.34 0.42 RG 6 w 30 30 782 535 re S 0.08 0.14 0.17 rg',
    line(organisation, 18, 480),
    line('Certificate', 44, 410, 'F2'),
    line(learner, 30, 330, 'F2'),
    line('has completed', 16, 290),
    line(subject, 24, 250, 'F2'),
    line([date, score && score !== '0' && `score ${score}`].filter(Boolean).join(', '), 16, 200),
  ].join('\n');
  const font = (name: string) => `<</Type/Font/Subtype/Type1/BaseFont/${name}/Encoding/WinAnsiEncoding>>`;
  return pdfFile([
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 842 595]/Contents 4 0 R/Resources<</Font<</F1 5 0 R/F2 6 0 R>>>>>>',
    `<</Length ${drawing.length}>>stream\n${drawing}\nendstream`,
    font('Helvetica'),
    font('Helvetica-Bold'),
  ]);
}
