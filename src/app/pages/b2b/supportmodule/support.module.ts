import type { Routes } from '@angular/router';
import { BodyFrameComponent } from '../../layout/bodyframe';
import { Attachments } from './attachments';
import { Outbox } from './outbox';
import { SupportComponent } from './support/support';
import { TicketLists } from './support/ticketlists';
import { SupportService } from './supportservice';

const conversation = () => import('./conversation/conversation').then((file) => file.TicketConversation);

/** The support screens. Tickets open above the lists, which live on below them. */
export const SupportModule: Routes = [
  {
    path: '',
    component: BodyFrameComponent,
    providers: [SupportService, Attachments, Outbox, TicketLists],
    children: [
      {
        path: '',
        component: SupportComponent,
        data: { breadcrumb: 'Support', title: 'Support' },
        children: [
          {
            path: 'ticketdetails/:ticketID',
            data: { breadcrumb: 'Ticketdetails', title: 'Ticketdetails' },
            loadComponent: conversation,
          },
          {
            path: 'reopenticketdetails/:closedTicketID',
            data: { breadcrumb: 'ReopenTicket', title: 'ReopenTicket' },
            loadComponent: conversation,
          },
          {
            path: 'closedticketdetails/:closedticketdetailsID',
            data: { breadcrumb: 'ReopenTicket', title: 'ReopenTicket' },
            loadComponent: conversation,
          },
        ],
      },
    ],
  },
];
