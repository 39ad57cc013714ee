import type { Routes } from '@angular/router';
import { VorodeSharedDataService } from '../../../learning/courses/vorodeshareddata';
import { FeedbackListComponent } from '../../../learning/feedback/feedbacklist';
import { BodyFrameComponent } from '../../layout/bodyframe';
import { FeedbackPage } from './feedbackpage';

export const FeedbackModule: Routes = [
  {
    path: '',
    component: BodyFrameComponent,
    providers: [VorodeSharedDataService],
    children: [
      { path: 'feedbacklist', component: FeedbackListComponent },
      { path: 'feedbackform/:formID/:ffId/:mffId', component: FeedbackPage },
    ],
  },
];
