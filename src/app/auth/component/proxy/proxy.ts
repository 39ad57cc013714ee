import { Component } from '@angular/core';
import { MultilingualModule } from '../../../appservices/multilingual';

/** Where the bare address leads. The guard in front of it sends everybody on, as soon as the tenant is known. */
@Component({
  selector: 'app-proxy-component',
  imports: [MultilingualModule],
  template: `<p role="status">{{ 'Please Wait' | translate }}</p>`,
})
export class ProxyComponent {}
