import type { Routes } from '@angular/router';
import { CourseCertificate } from '../../../learning/coursecertificate';
import { VorodeSharedDataService } from '../../../learning/courses/vorodeshareddata';
import { LAUNCHING } from '../../../learning/launch/courselaunch';
import { LearningPathService } from '../../../learning/path/learningpathservice';
import { BodyFrameComponent } from '../../layout/bodyframe';
import { LearningPathIndexComponent } from './learningpaths';
import { PathCertificate } from './pathcertificate';

const timeline = () => import('./pathdetails').then((file) => file.LearningPathDetailsComponent);

/** The list stays alive below the path that was opened from it. */
export const LearningPathModule: Routes = [
  {
    path: '',
    component: BodyFrameComponent,
    providers: [CourseCertificate, LAUNCHING, LearningPathService, PathCertificate, VorodeSharedDataService],
    children: [
      {
        path: '',
        component: LearningPathIndexComponent,
        children: [
          { path: 'details/:learningPathId', loadComponent: timeline },
          {
            path: 'masterdetails/:learningPathId',
            loadComponent: () => import('./master/masterdetails').then((file) => file.MasterDetailsComponent),
          },
          { path: 'withcoursedetails/:learningPathId', data: { isDetailed: true }, loadComponent: timeline },
        ],
      },
    ],
  },
];
