import Box from '@mui/material/Box';
import List from '@mui/material/List';
import Typography from '@mui/material/Typography';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import type { Dashboard } from './Dashboard';
import { DashboardListItem } from './DashboardListItem';
import type { DashboardGroup } from './groupDashboards';

interface Props {
  group: DashboardGroup;
  currentId?: Dashboard['id'];
  onSelectDashboard: (dashboard: Dashboard) => void;
}

export const DashboardGroupItem = ({ group: { title, dashboards }, currentId, onSelectDashboard }: Props) => (
  <Box component="section">
    <Typography variant="subtitle2" component="h3" sx={{ mb: 1 }}>
      {title}
    </Typography>
    <List disablePadding sx={{ overflow: 'hidden', borderRadius: CORNER_RADIUS.MEDIUM, bgcolor: 'grey.100' }}>
      {dashboards.map((dashboard, index) => (
        <DashboardListItem
          key={dashboard.id}
          dashboard={dashboard}
          isCurrent={dashboard.id === currentId}
          showDivider={index < dashboards.length - 1}
          onSelectDashboard={onSelectDashboard}
        />
      ))}
    </List>
  </Box>
);
