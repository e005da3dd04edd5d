import Box from '@mui/material/Box';
import List from '@mui/material/List';
import Typography from '@mui/material/Typography';
import { CORNER_RADIUS } from '~/components/theme/CORNER_RADIUS';
import type { Dashboard } from './Dashboard';
import { DashboardListItem } from './DashboardListItem';
import type { DashboardGroup } from './groupDashboards';

interface Props {
  group: DashboardGroup;
  onSelectDashboard: (dashboard: Dashboard) => void;
}

export const DashboardGroupItem = ({ group: { title, dashboards }, onSelectDashboard }: Props) => (
  <Box component="section">
    <Typography variant="subtitle2" component="h3" sx={{ mb: 1 }}>
      {title}
    </Typography>
    <List disablePadding sx={{ overflow: 'hidden', borderRadius: CORNER_RADIUS.MEDIUM, bgcolor: 'grey.100' }}>
      {dashboards.map((dashboard, index) => (
        <DashboardListItem
          key={dashboard.id}
          dashboard={dashboard}
          showDivider={index < dashboards.length - 1}
          onSelectDashboard={onSelectDashboard}
        />
      ))}
    </List>
  </Box>
);
