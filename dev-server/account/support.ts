import { forLearner, Refusal, type Calls, type LearnerCall } from '../calls.ts';
import { departments, oneDesk, tickets as ticketSeeds, type Department } from '../seed/tickets.ts';
import { daysFromToday } from '../times.ts';
import { fullName, nextNumber, type World } from '../world.ts';

type Entry = {
  readonly at: Date;
  readonly from: 'learner' | 'desk';
  readonly text: string;
  readonly file: string;
  readonly status: string;
};
type Ticket = {
  readonly id: number;
  readonly learner: number;
  readonly department: Department;
  readonly subject: string;
  /** Answers lie here before their time has come. */
  entries: Entry[];
};

/** The client looks again a second after it has sent something. */
const answerAfterMs = 700;
const closing = 'User has closed ticket.';

export const supportCalls: Calls = {
  'GET v1/Department': forLearner(({ query }) =>
    (query.text('SupportType') === 'Normal' ? [oneDesk] : departments).map(({ id, name }) => ({
      DepartmentID: id,
      DepartmentName: name,
    })),
  ),
  'GET v1/Ticket': forLearner((call) => {
    const wantsClosed = call.query.text('TicketType') === 'CLOSED';
    return mine(call)
      .filter((ticket) => (statusOf(ticket) === 'Closed') === wantsClosed)
      .sort((one, other) => other.id - one.id)
      .slice(0, call.query.number('Count'))
      .map((ticket) => ({ ...headOf(ticket), Status: statusOf(ticket) }));
  }),
  'GET v1/Ticket/:id/': forLearner((call) => {
    const ticket = mine(call).find(({ id }) => String(id) === call.query.text('id'));
    if (!ticket) return [];
    return arrived(ticket)
      .slice(-call.query.number('Count'))
      .map(({ at, from, text, file, status }) => ({
        ...headOf(ticket),
        CreatedDateTime: localTime(at),
        Identiifer: from === 'learner' ? 'U' : 'E',
        User_FullName: from === 'learner' ? fullName(call.learner) : '',
        Description: text,
        Filepath: file,
        Status: status,
      }));
  }),
  'POST v1/Ticket/Request': forLearner((call) => raise(call, [oneDesk])),
  'POST v1/Ticket': forLearner((call) => raise(call, departments)),
  'POST v1/Ticket/Manage': forLearner((call) => {
    const { body } = call;
    const ticket = mine(call).find(({ id }) => id === body.number('TicketID'));
    if (!ticket) throw new Refusal(404, `The learner has no ticket ${body.text('TicketID')}.`);
    const status = body.text('Status');
    const isClosed = statusOf(ticket) === 'Closed';
    if (status === 'Closed') {
      if (isClosed) return;
      ticket.entries = [...arrived(ticket), { ...written(call, status), text: closing }];
      return;
    }
    if (!['InProgress', 'Reopen'].includes(status)) throw new Refusal(400, `There is no status "${status}".`);
    if (isClosed !== (status === 'Reopen'))
      throw new Refusal(409, `A ticket with the status "${statusOf(ticket)}" takes no "${status}".`);
    ask(ticket, written(call, status));
  }),
};

function ticketsOf(world: World): Ticket[] {
  const known = world.notes.get('tickets') as Ticket[] | undefined;
  if (known) return known;
  const tickets = ticketSeeds.map(({ id, learner, department, subject, entries, closed }): Ticket => {
    const at = (days: number, time: string) =>
      new Date(`${localTime(daysFromToday(-days)).slice(0, 10)}T${time}`);
    return {
      id,
      learner,
      department: [...departments, oneDesk].find((one) => one.id === department) ?? oneDesk,
      subject,
      entries: [
        ...entries.map(({ from, days, time, text, file = '' }, index) => ({
          at: at(days, time),
          from,
          text,
          file,
          status: index ? 'InProgress' : 'Open',
        })),
        ...(closed
          ? [{ at: at(closed, '12:00'), from: 'learner' as const, text: closing, file: '', status: 'Closed' }]
          : []),
      ],
    };
  });
  world.notes.set('tickets', tickets);
  return tickets;
}

const mine = ({ world, learner }: LearnerCall) =>
  ticketsOf(world).filter((one) => one.learner === learner.id);

const arrived = ({ entries }: Ticket) => entries.filter(({ at }) => at.getTime() <= Date.now());
const statusOf = (ticket: Ticket) => arrived(ticket).at(-1)?.status ?? 'Open';

const headOf = ({ id, subject, department, entries }: Ticket) => ({
  ISubjectDetails_ID: id,
  Ticket_No: String(20_000 + id),
  Subject: subject,
  Department_Name: department.name,
  CreatedDateTime: localTime(entries[0]?.at ?? new Date()),
});

function raise(call: LearnerCall, desks: readonly Department[]): void {
  const { world, learner, body } = call;
  const chosen = body.number('DepartmentID');
  const ticket: Ticket = {
    id: nextNumber(world) - 69_500,
    learner: learner.id,
    // 0 stands for no choice.
    department: desks.find(({ id }) => id === chosen) ?? (desks[0] as Department),
    subject: body.text('Subject') || 'Picture of a page',
    entries: [],
  };
  ask(ticket, written(call, 'Open'));
  ticketsOf(world).push(ticket);
}

const written = ({ body }: LearnerCall, status: string): Entry => ({
  at: new Date(),
  from: 'learner',
  text: body.text('description'),
  file: body.text('FileURL'),
  status,
});

/** The desk answers in a moment. */
function ask(ticket: Ticket, question: Entry): void {
  const isFirst = !ticket.entries.length;
  ticket.entries.push(question, {
    at: new Date(question.at.getTime() + answerAfterMs),
    from: 'desk',
    text: ticket.department.answers[isFirst ? 0 : 1],
    file: '',
    status: 'InProgress',
  });
}

/** 2026-12-31T16:40:00, without a zone: the organisation's own time. */
const localTime = (date: Date) =>
  new Date(date.getTime() - date.getTimezoneOffset() * 60_000).toISOString().slice(0, 19);
