import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { MultilingualModule } from '../../../appservices/multilingual';

@Component({
  selector: '.m-wrapper',
  imports: [MultilingualModule, RouterLink],
  templateUrl: './not-found.html',
})
export class NotFoundComponent {}
