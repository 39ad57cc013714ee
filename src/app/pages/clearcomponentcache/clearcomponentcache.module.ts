import { Component } from '@angular/core';
import type { Routes } from '@angular/router';

@Component({ selector: 'app-clearcomponentcache-component', template: '' })
export class ClearComponentCacheComponent {}

/** An empty page: who passes through it gets the next one built afresh. */
export const ClearComponentCacheModule: Routes = [{ path: '', component: ClearComponentCacheComponent }];
