import ListItem from '@mui/material/ListItem';
import ListItemButton from '@mui/material/ListItemButton';
import ListItemText from '@mui/material/ListItemText';
import type { Dashboard } from './Dashboard';

interface Props {
  dashboard: Dashboard;
  isCurrent: boolean;
  showDivider: boolean;
  onSelectDashboard: (dashboard: Dashboard) => void;
}

export const DashboardListItem = ({ dashboard, isCurrent, showDivider, onSelectDashboard }: Props) => (
  <ListItem disablePadding divider={showDivider}>
    <ListItemButton selected={isCurrent} aria-current={isCurrent} onClick={() => onSelectDashboard(dashboard)}>
      <ListItemText primary={dashboard.title} />
    </ListItemButton>
  </ListItem>
);
