import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { DeviceInfo, provideDevice } from '../../../../device';
import { LoggingService } from '../../../appservices/logging/loggingservice';
import { ModalService } from '../../../appservices/modal';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { kept } from '../../../appsessionobjects/kept';
import { EncryptedStorage } from '../../../encryptedstorage/encryptedstorage';
import { GlobalErrorHandler } from '../../../errorhandler/globalerrorhandler';
import { readDate } from '../../../learning/dates';
import { CourseServer } from '../../../learning/testing';
import { mistakeOf } from './attachments';
import { getDocIcon, kindOf } from './conversation/messages';
import { SupportModule } from './support.module';
import { ticketRows } from './supportservice';

let server: CourseServer;
let said: string[];

const ticket = (id: number, Subject = `Ticket ${id}`) => ({
  ISubjectDetails_ID: id,
  Ticket_No: 20_000 + id,
  Subject,
  Department_Name: 'E-learning',
  CreatedDateTime: '2026-05-12T09:12:00',
  Status: 'Open',
});
const entry = (Description: string, more: object = {}) => ({
  ...ticket(57),
  Identiifer: 'U',
  Description,
  ...more,
});

async function open(path: string, settings: Readonly<Record<string, string>> = {}) {
  const [{ providers, children }] = SupportModule; // without the frame around them
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        { path: 'b2b/support', providers, children },
        { path: '**', children: [] },
      ]),
      provideTranslateService(),
      provideDevice(),
      server.provider,
      { provide: GlobalErrorHandler, useValue: { logError() {} } },
      { provide: LoggingService, useValue: { setEventlog() {}, savePageSession() {} } },
      {
        provide: DeviceInfo,
        useValue: { model: 'Pocket 7', osVersion: '14', uuid: 'abc', containerVersion: '2' },
      },
    ],
  });
  const store = TestBed.inject(EncryptedStorage);
  const rows = Object.entries(settings).map(([SwitchKey, SwitchValue]) => ({ SwitchKey, SwitchValue }));
  store.set(enAppSession.DomainObject, JSON.stringify([rows]));
  store.set(enAppSession.domainID, '41');
  store.set(enAppSession.UserAccountID, '5101');
  TestBed.inject(ModalService)
    .getMessage()
    .subscribe(({ text }) => said.push(String(text)));
  const harness = await RouterTestingHarness.create(path);
  const page = harness.routeNativeElement!.parentElement!;
  const press = async (text: string) => {
    const all = [...page.querySelectorAll<HTMLElement>('button, a')];
    all.find((one) => one.textContent.includes(text))!.click();
    await harness.fixture.whenStable();
  };
  const type = (selector: string, text: string) => {
    const field = page.querySelector<HTMLInputElement>(selector)!;
    field.value = text;
    field.dispatchEvent(new Event('input'));
  };
  const choose = async (file: File) => {
    const chooser = page.querySelector<HTMLInputElement>('input[type=file]')!;
    Object.defineProperty(chooser, 'files', { value: [file], configurable: true });
    chooser.dispatchEvent(new Event('change'));
    await harness.fixture.whenStable();
  };
  await harness.fixture.whenStable();
  return { page, press, type, choose, settle: () => harness.fixture.whenStable() };
}

beforeEach(() => {
  said = [];
  server = new CourseServer();
  server.answers.set('GET v1/Ticket', []);
  server.answers.set('GET v1/Department', [{ DepartmentID: 3, DepartmentName: 'E-learning' }]);
});

it('shows what the newest request found, and asks for more each time', async () => {
  let late = (_rows: unknown) => {};
  server.answers.set('GET v1/Ticket', (call: URL) =>
    call.searchParams.get('TicketType') === 'CLOSED'
      ? new Promise((answer) => (late = answer))
      : [{ ...ticket(1), Subject: `Asked for ${call.searchParams.get('Count')}` }],
  );
  const { page, press, settle } = await open('/b2b/support');
  expect(page.textContent).toContain('Asked for 20');
  await press('CLOSEDTICKETS');
  await press('PENDINGTICKETS');
  late([ticket(9, 'Long closed')]);
  await settle();
  expect(page.textContent).toContain('Asked for 60');
  expect(page.textContent).not.toContain('Long closed');
  server.answers.set('GET v1/Ticket', [{}]);
  await press('PENDINGTICKETS');
  expect(page.textContent).toContain('NOPENDINGTICKETS');
});

it('keeps what was typed until the ticket has arrived, and tells wherever the learner is by then', async () => {
  server.answers.set('POST Admin/V2/SaveFile/File', { Key: 0, Value: 'No room left' });
  const { page, press, type, choose, settle } = await open('/b2b/support', {
    rbtEncryptedurlinresponse: 'Yes',
  });
  await press('RAISETICKET');
  type('input:not([type])', 'No sound');
  type('textarea', 'In lesson 3');
  await settle();
  await press('PENDINGTICKETS'); // to look whether it was asked before
  await press('RAISETICKET');
  await choose(new File(['x'], 'lesson.png', { type: 'image/png' }));
  const posted = () => server.bodies('POST v1/Ticket');

  await press('SENDTICKET');
  expect([said, posted()]).toEqual([['No room left'], []]);
  const veiled = btoa(btoa(btoa('/attachments/1.png')));
  server.answers.set('POST Admin/V2/SaveFile/File', { Key: 1, Value: veiled });
  let answer = (_: unknown) => {};
  server.answers.set('POST v1/Ticket', () => new Promise((settle) => (answer = settle)));
  const network = vi.spyOn(navigator, 'onLine', 'get');
  for (const [status, isOnline, text] of [
    [500, true, 'TICKETNOTSENT'],
    [0, false, 'TICKETNOTSENT'],
    [0, true, 'TICKETMAYBESENT'],
  ] as const) {
    network.mockReturnValue(isOnline);
    await press('SENDTICKET');
    await press('PENDINGTICKETS');
    answer(Promise.reject(new HttpErrorResponse({ status })));
    await vi.waitFor(() => expect(said.at(-1)).toBe(text));
    await press('RAISETICKET');
  }
  await press('SENDTICKET');
  await press('PENDINGTICKETS');
  server.answers.set('GET v1/Ticket', [ticket(1, 'No sound')]);
  answer(true);
  await vi.waitFor(() => expect(page.textContent).toContain('TICKETRAISEDSUCCESS'));
  await vi.waitFor(() => expect(page.textContent).toContain('No sound'));
  server.answers.set('POST v1/Ticket', true);
  await press('RAISETICKET');
  type('input:not([type])', 'And no picture');
  type('textarea', 'In lesson 4');
  await press('SENDTICKET');
  const rest = { DepartmentID: 0, DomainID: '41' };
  const first = { Subject: 'No sound', description: 'In lesson 3', FileURL: '/attachments/1.png', ...rest };
  expect(posted()).toEqual([
    first,
    first,
    first,
    first,
    { Subject: 'And no picture', description: 'In lesson 4', FileURL: '', ...rest },
  ]);
});

it('sends a screenshot as a small ticket, with the device and without a form to fill', async () => {
  kept.set('screen-shot', `data:image/jpeg;base64,${btoa('picture')}`);
  server.answers.set('POST Admin/V2/SaveFile/File', { Key: 1, Value: btoa('/attachments/2.jpg') });
  const { press } = await open('/b2b/support', {
    rbtSupportModule: 'Advance',
    rbtEncryptedurlinresponse: 'Yes',
  });
  await press('SENDTICKET');
  expect(kept.get('screen-shot')).not.toBeNull();
  server.answers.set('POST v1/Ticket/Request', true);
  await press('SENDTICKET');
  expect(kept.get('screen-shot')).toBeNull();
  expect(server.calls.find(({ name }) => name === 'GET v1/Department')?.query.get('SupportType')).toBe(
    'Normal',
  );
  expect(server.bodies('POST v1/Ticket/Request').at(-1)).toEqual({
    Subject: '',
    description: [
      '\n\n\nDevice Configurations:\n',
      'Device OS Version = 14',
      'Device name = Pocket 7',
      'Application Version = ',
      'Device UDID = abc',
      'Container Version = 2',
    ].join('\n'),
    FileURL: '/attachments/2.jpg',
    DepartmentID: 0,
    DomainID: '41',
  });
  const [upload] = server.bodies('POST Admin/V2/SaveFile/File') as FormData[];
  const image = upload.get('canvasImage') as File;
  expect([image.name, image.type, await image.text()]).toEqual(['screenshot.jpg', 'image/jpeg', 'picture']);
});

it('reopens a ticket with a reply, and says so where the tickets are', async () => {
  server.answers.set('GET v1/Ticket/57/', [
    entry('It <b>stops</b>'),
    entry('User has closed ticket.', { Status: 'Closed' }),
  ]);
  server.answers.set('POST v1/Ticket/Manage', true);
  const { page, press, type, settle } = await open('/b2b/support/reopenticketdetails/57');
  expect(page.textContent).toContain('It <b>stops</b>');
  expect(page.textContent).toContain('TICKETCLISEDON');
  await press('REOPENTICKET');
  expect(page.textContent).toContain('FIELDREQUIRED');
  type('textarea', 'Again');
  await press('REOPENTICKET');
  await settle();
  expect(server.bodies('POST v1/Ticket/Manage')).toMatchObject([
    { TicketID: 57, Status: 'Reopen', description: 'Again', FileURL: '', department: '' },
  ]);
  expect(page.textContent).toContain('TICKETREOPENSUCCESS');
  expect(page.textContent).toContain('NOPENDINGTICKETS');
});

it('leads on with the reply where the desk has closed the ticket meanwhile', async () => {
  const entries = [entry('It stops'), entry('Which browser?', { Identiifer: 'E', Status: 'InProgress' })];
  server.answers.set('GET v1/Ticket/57/', entries);
  server.answers.set('POST v1/Ticket/Manage', () => Promise.reject(new HttpErrorResponse({ status: 409 })));
  const { page, press, type, settle } = await open('/b2b/support/ticketdetails/57');
  type('textarea', 'The newest one');
  await settle();
  server.answers.set('GET v1/Ticket/57/', [
    ...entries,
    entry('Solved', { Identiifer: 'E', Status: 'Closed' }),
  ]);
  await press('SENDREPLY');
  await vi.waitFor(() => expect(page.textContent).toContain('REOPENTICKET'));
  await settle();
  expect(page.textContent).toContain('CLOSEDMEANWHILE');
  expect([page.querySelector('textarea')?.value, said]).toEqual(['The newest one', []]);
});

it('takes the word of a failure back when the ticket closes at the next try', async () => {
  server.answers.set('GET v1/Ticket', [ticket(1)]);
  const { page, press } = await open('/b2b/support');
  await press('CLOSETICKET');
  expect(page.textContent).toContain('TICKETNOTCLOSED');
  server.answers.set('POST v1/Ticket/Manage', true);
  await press('CLOSETICKET');
  expect(page.textContent).not.toContain('TICKETNOTCLOSED');
});

it.each([
  [3_000_000, 'application/pdf', undefined],
  [3_000_001, 'application/pdf', 'VALIDATEFILESIZE'],
  [3_000_001, 'text/plain', 'VALIDATIONIMAGETYPESELECT'],
  [1, '', 'VALIDATIONIMAGETYPESELECT'],
  [0, 'application/pdf', 'FILEISEMPTY'],
])('finds with a file of %i bytes and type "%s": %s', (size, type, mistake) => {
  expect(mistakeOf({ size, type } as File, ['application/pdf'])).toBe(mistake);
});

it.each([
  ['/a/notes.docx', 'word'],
  ['/a/plan.pptx', 'ppt'],
  ['/a/x.GIF', 'image'],
  ['/a/x.gif', ''],
  ['/a/call.wma', 'mp4'],
  [undefined, ''],
])('marks %s as "%s"', (path, icon) => {
  expect(getDocIcon(path)).toBe(icon);
});

it.each([
  ['U', 'Hello', 'Open', 'learner'],
  ['E', 'Hello', 'Closed', 'desk'],
  ['E', 'User has closed ticket.', 'Closed', 'closing'],
  ['U', 'User has closed ticket.', 'Open', undefined],
  ['X', 'Hello', 'Open', undefined],
])('takes what %s wrote, "%s" (%s), for %s', (Identiifer, Description, Status, kind) => {
  expect(kindOf(entry(Description, { Identiifer, Status }) as never)).toBe(kind);
});

it.each([
  ['5/12/2026 9:12:00 PM', '2026-05-12T21:12:00'],
  ['May 12, 2026 09:12', '2026-05-12T09:12:00'],
  ['2026-05-12T09:12:00', '2026-05-12T09:12:00'],
  ['25/12/2026 09:12', '2026-12-25T09:12:00'],
])('reads that a ticket was raised on %s', (CreatedDateTime, moment) => {
  const [row] = ticketRows([{ ...ticket(1), CreatedDateTime }]);
  expect(readDate(row.CreatedDateTime)).toEqual(new Date(moment));
});
