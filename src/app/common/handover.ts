/** Values that one screen leaves for the next. Each stays until it is set again. */
export class HandOver {
  /**
   * Held in memory by the instance, so the values are gone after a reload. A setter and its getter
   * meet only through the same key text; change both together. Objects are kept by reference, so
   * later changes to them show up for the reader as well.
   */
  private readonly left = new Map<string, unknown>();

  setFeedbackData(value: unknown): void {
    this.left.set('feedback', value);
  }
  getFeedbackData(): unknown {
    // Undefined until something is set. Reading does not remove the value, so a later screen can
    // get an old one.
    return this.left.get('feedback');
  }

  setRatingData(value: unknown): void {
    this.left.set('rating', value);
  }
  getRatingData(): unknown {
    return this.left.get('rating');
  }

  setBannerData(value: unknown): void {
    this.left.set('banner', value);
  }
  getBannerData(): unknown {
    return this.left.get('banner');
  }

  setUpcomingTraining(value: unknown): void {
    this.left.set('upcoming training', value);
  }
  getUpcomingTraining(): unknown {
    return this.left.get('upcoming training');
  }

  setGlobalFilterParams(value: unknown): void {
    this.left.set('global filter', value);
  }
  getGlobalFilterParams(): unknown {
    return this.left.get('global filter');
  }

  setLPName(value: unknown): void {
    this.left.set('learning path name', value);
  }
  getLPName(): unknown {
    return this.left.get('learning path name');
  }

  setAssignBatchIds(value: unknown): void {
    this.left.set('batches', value);
  }
  getAssignBatchIds(): unknown {
    return this.left.get('batches');
  }

  setAssignAssess(value: unknown): void {
    this.left.set('assessments', value);
  }
  /**
   * Reads what setAssignAssess left, although the two names are spelled differently.
   */
  getAssignAsess(): unknown {
    return this.left.get('assessments');
  }

  setAssignCourse(value: unknown): void {
    this.left.set('courses', value);
  }
  /**
   * Returns whatever setAssignCourse was given, without picking out ids.
   */
  getAssignCourseIds(): unknown {
    return this.left.get('courses');
  }

  setLpIds(value: unknown): void {
    this.left.set('learning paths', value);
  }
  getLpIds(): unknown {
    return this.left.get('learning paths');
  }

  setLibIds(value: unknown): void {
    this.left.set('documents', value);
  }
  /**
   * Typed unknown like the others, so the caller has to check the shape.
   */
  getLibIds(): unknown {
    return this.left.get('documents');
  }

  setNavigatedMenuID(value: unknown): void {
    this.left.set('menu entry', value);
  }
  getNavigatedMenuID(): unknown {
    return this.left.get('menu entry');
  }
}
