import { Component } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';

/** The smallest page that the framework can show: what the sign-in screen's start is compared with. */
@Component({ selector: 'app-root', template: '<input aria-label="Empty page" />' })
class EmptyPage {}

void bootstrapApplication(EmptyPage);
