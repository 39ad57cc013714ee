/*
 * Replaces the API with functions that note each call in `sent` and answer with `EMPTY`, so the
 * tests compare method, address and headers without a server. The last test needs no calls: it
 * works on the lists that the service holds.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY } from 'rxjs';
import { toBase64 } from '../../../wire/base64';
import { BaseServiceHelper } from '../../appbase';
import { VorodeSharedDataService } from './vorodeshareddata';

const api = { url: 'https://server/api', apiId: 'harbour', apiSecretKey: 'HarbourKey' };
const key = `amx ${toBase64('harbour')}:${toBase64('HarbourKey')}`;
let sent: unknown[][];
let service: VorodeSharedDataService;

beforeEach(() => {
  sent = [];
  // Notes the call when it is made, not on subscription, so most tests need not subscribe.
  const record =
    (method: string) =>
    (...call: unknown[]) => {
      sent.push([method, ...call]);
      return EMPTY;
    };
  const _apiService = {
    ...api,
    get: record('get'),
    post: record('post'),
    getExternal: record('unsigned get'),
  };
  // The service is declared with `autoProvided: false`, so it must be listed here to be injected.
  TestBed.configureTestingModule({
    providers: [VorodeSharedDataService, { provide: BaseServiceHelper, useValue: { _apiService } }],
  });
  service = TestBed.inject(VorodeSharedDataService);
});

const catalogue = 'https://server/api/v1/Catalogue/CatalogueListWithTopic?domainID=7&CatalogueType=vorode';

// The catalogue is asked for when either the page is a catalogue page or the flag is false; only
// the first row meets neither condition.
it.each([
  ['own courses', '/b2b/vorode', true, ['get', 'v1/courses/CourseListWithTopic?domainID=7']],
  ['what is not joined', '/b2b/vorode', false, ['unsigned get', catalogue]],
  ['the catalogue', '/catalogue/vorode', true, ['unsigned get', catalogue]],
] as const)('asks for %s', (_, page, isEnrolled, [method, address]) => {
  // The service reads the kind of page from the address, which this changes without loading
  // anything.
  history.replaceState(null, '', page);
  service.getVorodeData('7', 'nadia', isEnrolled);
  const headers = method === 'get' ? [] : [{ headers: { Authorization: `${key}:nadia` } }];
  expect(sent).toEqual([[method, address, ...headers]]);
});

it('reports steps of a known learning path only, and encodes the address of a certificate', () => {
  // An empty path id gives `EMPTY`, which completes without a value; the flag shows that a
  // subscriber is not left waiting.
  let isOver = false;
  service
    .updateStatus('7', '', 'Percentage', 'Vorodeing', 301)
    .subscribe({ complete: () => (isOver = true) });
  expect([sent, isOver]).toEqual([[], true]);

  service.deleteCertificate('7', 'https://a.b/c d.pdf');
  expect(sent).toEqual([
    ['get', 'v1/Certificate/Remove?DomainID=7&CertificateName=https%3A%2F%2Fa.b%2Fc%20d.pdf'],
  ]);
});

// A score without any digit becomes "0", even the text "undefined".
it.each([
  ['90', '90'],
  ['-', '0'],
  ['undefined', '0'],
])('has a certificate made for the score "%s" with %s', (score, ModuleScore) => {
  service.loadCertificate(7, 'LMS', 'Knots', '04/06/2026', score, 'Nadia Ferreira', null);
  expect(sent).toMatchObject([['post', 'Admin/V2/CertificateFile/View', { ModuleScore }]]);
});

it('shows the newest state of a course in the lists', () => {
  service.data = {
    topics: [],
    courses: [
      { id: 1, topicId: 3, courseStatus: 'NOTSTARTED' },
      { id: 2, topicId: 3 },
    ],
  };
  // Course 1 is found although its id is text here, and the newer row replaces the old one, id
  // included. Course 9 is not in the lists and is not added; course 2 has no newer row and stays.
  service.refreshCourses([
    { id: '1', topicId: 3, courseStatus: 'Completed' },
    { id: 9, topicId: 3 },
  ]);
  expect(service.data?.courses.map(({ id, courseStatus }) => [id, courseStatus])).toEqual([
    ['1', 'Completed'],
    [2, undefined],
  ]);
});
