import type { Routes } from '@angular/router';

/** Pages without the frame, which other systems open. */
export const LaunchModule: Routes = [
  {
    path: 'launchmedia',
    loadComponent: () => import('./launchmedia').then((file) => file.LaunchMediaComponent),
  },
  ...['launchscorm', 'launchscorm/:courseId/:Offline/:offlineCourseURL'].map((path) => ({
    path,
    loadComponent: () => import('./launchscorm').then((file) => file.LaunchScormComponent),
  })),
];
