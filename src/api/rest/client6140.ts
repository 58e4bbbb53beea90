/*
 * Offers the services as version 6.14.0 knows them, together with the enumerations as texts. The
 * shared table already describes this version, so its routes are only added to and none is
 * replaced. Permissions, report cache configurations and a dashboard's published id exist in this
 * client alone.
 */
import { client } from './client'
import { resources } from './resources'

export * from './enumerations'

/**
 * The names must match keys of the table below, since they are taken out of the object that
 * `client` builds from it. `DashboardsService` spreads its shared routes before adding one;
 * without that, `getHistory` and `getVersion` would be gone.
 */
export const {
  AuthenticationService,
  DashboardsService,
  EndpointsService,
  EventsService,
  FormSummariesService,
  FormsService,
  GroupAthletesService,
  GroupsService,
  PermissionService,
  ProfilesService,
  QueuesService,
  ReportCacheConfigsService,
  UserHistoryService,
  WebhookConfigService,
} = client('6.14.0', {
  ...resources,
  DashboardsService: {
    ...resources.DashboardsService,
    getPublishedId: { method: 'GET', path: '/api/v3/dashboards/:dashboardId/published-id' },
  },
  PermissionService: {
    getPermissions: { method: 'GET', path: '/api/v3/apps/permissions/:id' },
  },
  ReportCacheConfigsService: {
    changeState: { method: 'POST', path: '/api/v3/reports/cache-configs/:id/:state' },
    getGrouped: { method: 'GET', path: '/api/v3/reports/cache-configs/grouped/:first/:second', query: 'as' },
    getUsage: { method: 'GET', path: '/api/v3/reports/cache-configs/:id/usage/:second' },
    save: { method: 'POST', path: '/api/v3/reports/cache-configs/grouped/:first/:second', body: 'config' },
    updateAllForGroup: {
      method: 'POST',
      path: '/api/v3/reports/cache-configs/grouped/:first/:second/rebuilt',
      body: 'config',
    },
    delete: { method: 'DELETE', path: '/api/v3/reports/cache-configs/:id' },
    get: { method: 'GET', path: '/api/v3/reports/cache-configs/:id', query: 'as' },
    getAll: { method: 'GET', path: '/api/v3/reports/cache-configs', query: 'filter, as' },
    insert: { method: 'POST', path: '/api/v3/reports/cache-configs', body: 'entity' },
    update: { method: 'PUT', path: '/api/v3/reports/cache-configs/:id', body: 'entity' },
  },
})
