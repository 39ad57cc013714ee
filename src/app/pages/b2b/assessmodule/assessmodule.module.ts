import type { Route, Routes } from '@angular/router';
import { LeaveGuard } from '../../../learning/leaveguard';
import { AssessmentSharedDataService } from '../../../learning/quiz/assessmentshareddata';
import { BodyFrameComponent } from '../../layout/bodyframe';
import { AssessListComponent } from './assesslist/assesslist';
import { AssessTopicComponent } from './assesstopic/assesstopic';
import { AssessLists } from './services/assesslists';

const details: Routes = [
  {
    path: 'assessdetails/:assessID',
    data: { breadcrumb: 'Assessment Details', title: 'Assessment' },
    loadComponent: () => import('./assessdetails/assessdetails').then((file) => file.AssessDetailsComponent),
    canDeactivate: [LeaveGuard],
  },
];
const list: Routes = [
  {
    path: 'assesslist/:topicID',
    data: { breadcrumb: 'Assessments', title: 'Assessment' },
    component: AssessListComponent,
    children: details,
  },
];
const topics = {
  data: { breadcrumb: 'Topics', title: 'Assessment' },
  component: AssessTopicComponent,
  children: list,
} satisfies Route;

/** The assessment screens. A list stays alive below the screen that was opened from it. */
export const AssessModule: Routes = [
  {
    path: '',
    component: BodyFrameComponent,
    providers: [AssessmentSharedDataService, AssessLists],
    children: [
      { path: 'subtopic/:topicID', ...topics },
      { path: '', ...topics },
    ],
  },
];
