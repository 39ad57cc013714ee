import type { Route, Routes } from '@angular/router';
import { BodyFrameComponent } from '../../layout/bodyframe';
import { LeaveGuard } from '../../../learning/leaveguard';
import { CourseFilters } from './services/coursefilters';
import { LAUNCHING } from '../../../learning/launch/courselaunch';
import { CourseLists } from './services/courselists';
import { VorodeSharedDataService } from '../../../learning/courses/vorodeshareddata';
import { VorodeCoursesComponent } from './vorodecourses/vorodecourses';
import { VorodeTopicComponent } from './vorodetopic/vorodetopic';

const details: Routes = [
  {
    path: 'details/:courseID',
    data: { breadcrumb: 'Course Details', title: 'E-learn' },
    loadComponent: () => import('./coursedetails/coursedetails').then((file) => file.CourseDetailsComponent),
    canDeactivate: [LeaveGuard],
  },
];
const courses: Routes = [
  {
    path: 'courses/:topicID',
    data: { breadcrumb: 'Courses', title: 'E-learn' },
    component: VorodeCoursesComponent,
    children: details,
  },
];
const topics = {
  data: { breadcrumb: 'Topics', title: 'E-learn' },
  component: VorodeTopicComponent,
  children: courses,
} satisfies Route;

/** The e-learning screens. A list stays alive below the screen that was opened from it. */
export const VorodeModule: Routes = [
  {
    path: '',
    component: BodyFrameComponent,
    providers: [VorodeSharedDataService, CourseLists, CourseFilters, LAUNCHING],
    children: [
      { path: 'subtopic/:topicID', ...topics },
      { path: '', ...topics },
    ],
  },
];
