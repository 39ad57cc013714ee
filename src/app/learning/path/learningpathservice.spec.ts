import { TestBed } from '@angular/core/testing';
import { EMPTY, firstValueFrom, type Observable, of, throwError } from 'rxjs';
import { toBase64 } from '../../../wire/base64';
import { BaseServiceHelper } from '../../appbase';
import { LearningPathService } from './learningpathservice';

let sent: unknown[][];
let replies: Observable<unknown>[];
let service: LearningPathService;

beforeEach(() => {
  sent = [];
  replies = [];
  const record =
    (method: string) =>
    (...call: unknown[]) => {
      sent.push([method, ...call]);
      return replies.shift() ?? EMPTY;
    };
  const _apiService = {
    url: 'https://server/api',
    apiId: 'harbour',
    apiSecretKey: 'HarbourKey',
    get: record('get'),
    post: record('post'),
    getExternal: record('unsigned get'),
  };
  TestBed.configureTestingModule({
    providers: [LearningPathService, { provide: BaseServiceHelper, useValue: { _apiService } }],
  });
  service = TestBed.inject(LearningPathService);
});

it('asks for the paths of the learner, or unsigned for those of the catalogue', () => {
  service.getLearningPathList('3', 'nadia');
  const own = service.learningPathListData;
  history.replaceState(null, '', '/catalogue/learningpath');
  service.getLearningPathList('3', 'nadia');

  const Authorization = `amx ${toBase64('harbour')}:${toBase64('HarbourKey')}:nadia`;
  expect(sent).toEqual([
    ['get', 'v1/LearningPath/Assigned?Ref_Domain_ID=3'],
    [
      'unsigned get',
      'https://server/api/v1/Catalogue/CatalogueListWithTopic?domainID=3&CatalogueType=LearningPath',
      { headers: { Authorization } },
    ],
  ]);
  expect(service.learningPathListData).toBe(own);
});

it('names the path twice, sends whole document addresses and reports nothing without a path', () => {
  service.getLearningPathDetails('3', 12);
  service.updateDownloadCount('3', 12, 2, 0, 'https://a.b/?x=1&y=#2');
  service.updateStatus('3', '', 'Percentage', 'Vorodeing', 301);
  expect(sent).toEqual([
    ['get', 'v1/LearningPath/12?Domain_ID=3&LearningPath_ID=12'],
    ['get', 'v1/LearningPath/StepDetails?Domain_ID=3&LearningPathID=12'],
    [
      'post',
      'v1/LearningPath/DocumentViewCount?Ref_Domain_ID=3&Ref_LP_ID=12&Ref_Step_ID=2&Ref_Document_ID=0&ReferenceUrl=https%3A%2F%2Fa.b%2F%3Fx%3D1%26y%3D%232',
      '',
    ],
  ]);
});

it.each([
  [
    'names its steps',
    of([{ StepDetails: [{ StepNo: '2', ModuleID: 1203, ModuleName: 'Knots' }] }]),
    [undefined, 301, 'Knots', 1203],
  ],
  ['does without the names', throwError(() => new Error('busy')), [undefined, 301, undefined, 0]],
])('loads a path and %s', async (_case, named, expected) => {
  const rows = [301, '0'].map((LP_COURSEID, at) => ({ LP_STEP_NO: at + 1, LP_COURSEID }));
  replies = [of(rows), named];
  const steps = await firstValueFrom(service.getLearningPathDetails('3', 12));
  expect(steps?.flatMap(({ LP_COURSEID, StepName }) => [StepName, LP_COURSEID])).toEqual(expected);
});
