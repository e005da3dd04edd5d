import { Query } from '~/data/core/specification/Query';
import type { Project } from './Project';
import { RootProjects } from './RootProjects';

export class ProjectQuery extends Query<Project> {
  private readonly roots = new RootProjects(this);

  /** The topmost projects that the user can see. */
  async getRootProjects(): Promise<Project[]> {
    return this.getByIds(await this.roots.getRootIds());
  }
}
