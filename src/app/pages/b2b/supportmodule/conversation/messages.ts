import type { TicketConversationEntry } from '../supportservice';

/** How the server records that the learner has closed a ticket. */
const CLOSING = 'User has closed ticket.';

/** "closing" stands for a line, not for a message. Other records say nothing to the learner. */
export function kindOf({
  Identiifer,
  Description,
  Status,
}: TicketConversationEntry): 'learner' | 'desk' | 'closing' | undefined {
  if (Description === CLOSING) return Status === 'Closed' ? 'closing' : undefined;
  return ({ U: 'learner', E: 'desk' } as const)[Identiifer];
}

const DOCUMENTS: readonly (readonly [kind: string, endings: readonly string[]])[] = [
  ['word', ['.doc', '.rtf', '.txt']],
  ['ppt', ['.ppt', '.pps']],
  ['excel', ['.xls']],
  ['pdf', ['.pdf']],
  ['mp4', ['.mov', '.wma']],
  ['mp3', ['.mp3']],
  ['image', ['.jpg', '.GIF', '.png', '.jpeg']],
];

/** The style class of an attachment's icon. The first kind whose ending stands anywhere in the path counts. */
export const getDocIcon = (path: string | null | undefined): string =>
  DOCUMENTS.find(([, endings]) => endings.some((ending) => path?.includes(ending)))?.[0] ?? '';

const STATUS_NAMES: Readonly<Record<string, string>> = {
  Open: 'TICKETOPEN',
  InProgress: 'TICKETINPROGRESS',
  Reopen: 'TICKETREOPENED',
  Closed: 'TICKETCLOSED',
};

/** A translation key, or the status as the server calls it. */
export const statusName = (status: string): string => STATUS_NAMES[status] ?? status;
