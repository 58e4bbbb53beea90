/*
 * Offers the services as version 6.13.5 knows them: the shared table, with three routes replaced
 * where this version takes fewer query parameters or another path.
 */
import { client } from './client'
import { resources } from './resources'

/**
 * A replaced service spreads its shared routes again, because the outer spread is shallow and
 * would drop them.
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
  ProfilesService,
  QueuesService,
  UserHistoryService,
  WebhookConfigService,
} = client('6.13.5', {
  ...resources,
  EventsService: {
    ...resources.EventsService,
    getAll: { method: 'GET', path: '/api/v3/forms/event/:formId/data', query: 'pageRequest' },
  },
  FormSummariesService: {
    ...resources.FormSummariesService,
    getSummaryList: { method: 'GET', path: '/api/v3/forms/summaries/:formType', query: 'as' },
  },
  UserHistoryService: {
    ...resources.UserHistoryService,
    getAll: { method: 'GET', path: '/api/v3/users/:userId/history/', query: 'filter' },
  },
})
