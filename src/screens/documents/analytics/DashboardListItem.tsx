import ListItem from '@mui/material/ListItem';
import ListItemButton from '@mui/material/ListItemButton';
import ListItemText from '@mui/material/ListItemText';
import type { Dashboard } from './Dashboard';

interface Props {
  dashboard: Dashboard;
  showDivider: boolean;
  onSelectDashboard: (dashboard: Dashboard) => void;
}

export const DashboardListItem = ({ dashboard, showDivider, onSelectDashboard }: Props) => (
  <ListItem disablePadding divider={showDivider}>
    <ListItemButton onClick={() => onSelectDashboard(dashboard)}>
      <ListItemText primary={dashboard.title} />
    </ListItemButton>
  </ListItem>
);
