import type { Routes } from '@angular/router';
import { VorodeSharedDataService } from '../../../learning/courses/vorodeshareddata';
import { BodyFrameComponent } from '../../layout/bodyframe';
import { FeedbackDue } from './feedbackdue';
import { FeedbackPage } from './feedbackpage';

export const FeedbackModule: Routes = [
  {
    path: '',
    component: BodyFrameComponent,
    providers: [VorodeSharedDataService],
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'feedbacklist' },
      { path: 'feedbacklist', component: FeedbackDue },
      { path: 'feedbackform/:formID/:ffId/:mffId', component: FeedbackPage },
    ],
  },
];
