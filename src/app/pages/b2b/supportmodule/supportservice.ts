import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { supportModule, userProfile } from '../../../api/apiconstant';
import { queryOf } from '../../../api/queryof';
import { AppBaseService } from '../../../appbase';
import { fromMonthFirst } from '../../../learning/dates';
import { rowsOf } from '../../../model/rowsof';
import type { SaveFileReply } from '../../../model/savefilereply';

export type TicketType = 'PENDING' | 'CLOSED';

export interface Ticket {
  readonly ISubjectDetails_ID: number | string;
  readonly Ticket_No: number | string;
  readonly Subject: string;
  readonly Department_Name: string;
  readonly CreatedDateTime: string;
  readonly Status: string;
}

/** One message of a ticket. Each repeats what the ticket is. */
export interface TicketConversationEntry extends Ticket {
  /** Who wrote it: the learner or the support department. */
  readonly Identiifer: 'U' | 'E';
  readonly Description: string;
  readonly User_FullName: string;
  /** The attachment, below the tenant's address. */
  readonly Filepath: string;
}

export interface Department {
  readonly DepartmentID: number | string;
  readonly DepartmentName: string;
}

/** What the learner asks. */
export interface SupportTicket {
  readonly DomainID: string;
  /** 0 when the learner chose none. */
  readonly DepartmentID: number | string;
  readonly Subject: string;
  readonly description: string;
  /** The attachment's address, or empty. */
  readonly FileURL: string;
}

export const ticketRows = <T extends Ticket>(reply: unknown): T[] =>
  rowsOf<T>(reply).map((row) => ({ ...row, CreatedDateTime: fromMonthFirst(row.CreatedDateTime) }));

@Service({ autoProvided: false })
export class SupportService extends AppBaseService {
  private readonly api = this._baseServiceHelper._apiService;

  getDepartment(domainId: string, supportMode: string): Observable<Department[]> {
    const query = queryOf({ DomainID: domainId, SupportType: supportMode });
    return this.api.get(supportModule.getDepartmentList + query);
  }

  getTicketTypePendingClose(domainId: string, count: number, type: TicketType): Observable<Ticket[]> {
    const query = queryOf({ DomainID: domainId, startIndex: 0, Count: count, TicketType: type });
    return this.api.get(supportModule.getTicketTypePendingClose + query);
  }

  getTicketDetails(domainId: string, count: number, ticketId: string): Observable<TicketConversationEntry[]> {
    const query = queryOf({ DomainID: domainId, startIndex: 0, Count: count, TicketID: ticketId });
    return this.api.get(`${supportModule.getTicketDetails}${encodeURIComponent(ticketId)}/${query}`);
  }

  postTicketMiniSupport(ticket: SupportTicket): Observable<unknown> {
    return this.api.post(supportModule.postTicketMiniSupport, ticket);
  }

  postTicketFullSupport(ticket: SupportTicket): Observable<unknown> {
    return this.api.post(supportModule.postTicketFullSupport, ticket);
  }

  postTicketManageClosed(domainId: string, ticketId: Ticket['ISubjectDetails_ID']): Observable<unknown> {
    return this.postTicketConversation(domainId, ticketId, 'Closed', '', '');
  }

  postTicketConversation(
    domainId: string,
    ticketId: Ticket['ISubjectDetails_ID'],
    status: 'Closed' | 'InProgress' | 'Reopen',
    description: string,
    fileUrl: string,
  ): Observable<unknown> {
    return this.api.post(supportModule.postTicketConversation + encodeURIComponent(domainId), {
      DomainID: domainId,
      TicketID: ticketId,
      Status: status,
      DepartmentID: '',
      Subject: '',
      description,
      FileURL: fileUrl,
      department: '',
    });
  }

  supportFileUploade(domainId: string, userAccountId: string, file: FormData): Observable<SaveFileReply> {
    const owner = queryOf({ Ref_User_Id: userAccountId, ModuleName: 'Support' }).replace('?', '&');
    return this.api.post(userProfile.saveFile + encodeURIComponent(domainId) + owner, file);
  }
}
