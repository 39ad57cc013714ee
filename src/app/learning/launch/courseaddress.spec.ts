import { environment } from '../../../environments/environment';
import { contentAddress, viewerOf } from './courseaddress';

const organisation = { domainProtoCol: 'https://', domainUrl: 'https://harbour.example/' };

it.each([
  ['SCORM Course', '/courses/604', 'https://harbour.example/courses/604/start.html'],
  ['Microlearning Course', 'https://cdn.example/c1', 'https://cdn.example/c1/start.html'],
  ['Audio Course', 'harbour.example/night.mp3', 'https://harbour.example/night.mp3'],
  ['Video Course', 'https://http://cdn.example/a.mp4', 'http://cdn.example/a.mp4'],
  ['Video Course', 'https://cdn.example/a.mp4 ', 'https://cdn.example/a.mp4'],
  ['Video Course', 'https://a.example/?next=http://b.example', 'https://a.example/?next=http://b.example'],
  ['Single File Course', 'a.example/Plan #2, 50%.pdf', 'https://a.example/Plan%20%232,%2050%25.pdf'],
  ['Direct Linked Course', 'msteams://teams.example/l/7', 'msteams://teams.example/l/7'],
  ['Direct Linked Course', `https://www.${location.host}/guide`, `${location.origin}/guide`],
  [
    'Direct Linked Course',
    'javascript://a.example/%0Aalert(1)',
    'https://javascript://a.example/%0Aalert(1)',
  ],
  ['You Tube Course', 'videos.example/watch?t=3&v=abc&x', `${environment.videoEmbedUrl}/embed/abc`],
  ['You Tube Course', 'https://videos.example/embed/abc', 'https://videos.example/embed/abc'],
])('finds a "%s" at %s', (type, launchURL, address) => {
  expect(contentAddress({ id: 1, type, launchURL, courseStartFile: 'start.html' }, organisation)).toBe(
    address,
  );
});

it.each([
  ['SCORM Course', 'https://lms.docs.example/course.pdf.d/index.html', 'page'],
  ['Single File Course', 'https://a.example/Rota.PPTX?key=1', 'documents'],
  ['Single File Course', 'https://a.example/rota.doc#page=2', 'documents'],
  ['Single File Course', 'https://a.example/Plan.PDF', 'library'],
  ['Single File Course', 'https://a.example/plans.zip', 'library'],
  ['Single File Course', 'https://a.example/Plan.png', 'page'],
])('leaves a "%s" at %s to "%s"', (type, address, viewer) => {
  expect(viewerOf({ id: 1, type }, address)).toBe(viewer);
});
