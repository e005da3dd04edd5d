import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Category } from '~/entities/category/Category';
import { ScreenProviders } from '../root/ScreenProviders';
import { SelectDialogViewModel } from '../view-models/SelectDialogViewModel';
import { LazyTreeSelectionPresenter } from './LazyTreeSelectionPresenter';
import { TreeSelectField } from './TreeSelectField';

const [roof, gutter] = ['Roof', 'Gutter'].map((name) => EntityMapper.toDomainEntity(Category, { id: name, name }));

class Categories extends LazyTreeSelectionPresenter<Category> {
  requestItems = vi.fn(async () => [this.currentFolder ? gutter! : roof!]);
  getFolderById = async () => undefined;
}

function open(tree: Categories): void {
  speakInTests('en');
  const viewModel = new SelectDialogViewModel(tree);
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  onTestFinished(() => root.unmount());
  root.render(
    <ScreenProviders>
      <TreeSelectField
        viewModel={viewModel}
        items={[]}
        listWithAddButtonProps={{}}
        renderRow={({ name }) => <b>{name}</b>}
        emptyList="No categories"
        onDelete={() => {}}
      />
    </ScreenProviders>,
  );
  viewModel.open();
}

test('a tree that cannot be read does not pass for an empty one, and can be read again', async () => {
  const tree = new Categories();
  tree.requestItems.mockRejectedValueOnce({ status: 500 });
  open(tree);
  const status = () => document.querySelector('[role=dialog] [role=status]');
  await expect.poll(() => status()?.textContent).toContain('Try again');
  status()!.querySelector('button')!.click();
  await expect.poll(() => document.querySelector('[role=dialog]')?.textContent).toContain('Roof');
});
