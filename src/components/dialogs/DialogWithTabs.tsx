import TabButton from '@mui/material/Tab';
import Tabs from '@mui/material/Tabs';
import { cloneElement, type ReactElement, type ReactNode, useState } from 'react';
import type { FrameClassNames } from './parts/defaultClassName';
import type { DialogTab } from './parts/DialogTab';
import { DialogWithSplitter, type DialogWithSplitterProps } from './DialogWithSplitter';
import type { TabProps } from './parts/TabProps';
import { TabsMenu } from './parts/TabsMenu';

export interface DialogWithTabsProps extends Pick<
  DialogWithSplitterProps,
  | 'label'
  | 'onClose'
  | 'fullScreen'
  | 'fullHeight'
  | 'disableEnforceFocus'
  | 'dialogProps'
  | 'classes'
  | 'isMobileScreen'
  | 'isTabletScreen'
  | 'isDesktopScreen'
  | 'isWideScreen'
> {
  open: boolean;
  tabs: readonly DialogTab[];
  currentTabIndex?: number;
  /** Called when the user chooses a tab. An owner that then passes the new index can later lead him back. */
  onChooseTab?: (index: number) => void;
  /** Drawn after the tab, such as a save button. */
  children?: ReactNode;
}

/** Passes the props that the frame injects on to the tab's `renderElement`. */
const Tab = ({ tab, isShown, ...props }: TabProps & { tab: DialogTab; isShown: boolean }) => {
  const element = cloneElement(tab.renderElement as ReactElement<TabProps>, props);
  return tab.staysMounted ? <div style={{ display: isShown ? 'contents' : 'none' }}>{element}</div> : element;
};

const Rest = ({ children }: { children: ReactNode; defaultClassName?: FrameClassNames }) => children;

/** Tabs beside the content, or in a menu of its title bar where there is no room. */
export function DialogWithTabs({
  open,
  tabs,
  currentTabIndex = 0,
  onChooseTab,
  onClose,
  children,
  ...frame
}: DialogWithTabsProps) {
  const atIndex = { index: currentTabIndex, id: tabs[currentTabIndex]!.id };
  const [shown, setShown] = useState(atIndex);
  const [menuChoices, setMenuChoices] = useState(0);
  // `tabs` may be recreated at every render, so only a changed `currentTabIndex` overrides the user's choice.
  if (shown.index !== currentTabIndex) setShown(atIndex);
  const current = tabs.find(({ id }) => id === shown.id) ?? tabs[0]!;

  const choose = (id: string) => {
    const chosen = tabs.find((tab) => tab.id === id);
    if (!chosen) return;
    if (chosen.id !== current.id) {
      current.onClose?.();
      chosen.onOpen?.();
    }
    setShown({ index: currentTabIndex, id });
    onChooseTab?.(tabs.indexOf(chosen));
  };

  const chooseInMenu = (id: string) => {
    choose(id);
    setMenuChoices((count) => count + 1);
  };

  const isNarrow = frame.isMobileScreen || frame.isTabletScreen;
  // A menu that comes back with the next turn of the tablet must not take the focus from what is being typed.
  if (!isNarrow && menuChoices) setMenuChoices(0);
  const tabList = (
    <Tabs
      orientation="vertical"
      variant="scrollable"
      textColor="inherit"
      value={current.id}
      onChange={(_, id: string) => choose(id)}
      sx={{ height: '100%', p: 2 }}
    >
      {tabs.map(({ id, label, uiTestId }) => (
        <TabButton
          key={id}
          value={id}
          label={label}
          data-ui-test={uiTestId}
          sx={{
            alignItems: 'flex-start',
            maxWidth: 'none',
            mb: 1,
            border: '1px solid transparent',
            textAlign: 'left',
            // Forced colours show transparent borders too.
            '@media (forced-colors: active)': { borderColor: 'Canvas' },
            '&.Mui-selected': { borderColor: 'divider' },
          }}
        />
      ))}
    </Tabs>
  );

  return (
    <DialogWithSplitter
      {...frame}
      isOpen={open}
      onClose={onClose}
      onBack={onClose}
      navigationBlockContent={isNarrow ? undefined : tabList}
    >
      {tabs.map(
        (tab) =>
          (tab === current || tab.staysMounted) && (
            <Tab
              key={`${tab.id}-${tab.label}`}
              tab={tab}
              isShown={tab === current}
              tabsMenuButton={
                isNarrow && (
                  <TabsMenu
                    tabs={tabs}
                    current={current}
                    choices={menuChoices}
                    isShown={tab === current}
                    onChoose={chooseInMenu}
                  />
                )
              }
            />
          ),
      )}
      <Rest>{children}</Rest>
    </DialogWithSplitter>
  );
}
