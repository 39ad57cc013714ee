import type { Routes } from '@angular/router';
import { BodyFrameComponent } from '../../layout/bodyframe';
import { ContactComponent } from './contact';
import { InformationPage } from './informationpage';

/** The texts of the organisation, each at an address of its own. */
export const InformationModule: Routes = [
  { path: '', component: BodyFrameComponent, children: [{ path: '', component: InformationPage }] },
];

export const ContactModule: Routes = [
  { path: '', component: BodyFrameComponent, children: [{ path: '', component: ContactComponent }] },
];
