import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AppBase, AppBaseComponent } from './appbase';

@Component({ template: '' })
class Screen extends AppBaseComponent {}

it('closes the open notification panel when a screen opens', () => {
  TestBed.configureTestingModule({ providers: [{ provide: AppBase, useValue: {} }] });
  document.body.insertAdjacentHTML('beforeend', '<div id="hidediv" style="display: block"></div>');
  TestBed.createComponent(Screen);
  expect(document.getElementById('hidediv')?.style.display).toBe('none');
});
