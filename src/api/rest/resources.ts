import type { Route } from '../operations'

/** The resources that both versions of the interface offer, as the newer one has them. */
export const resources = {
  AuthenticationService: {
    getAuthenticatedLoginUser: { method: 'GET', path: '/api/v3/auth/loggedInUser' },
  },
  DashboardsService: {
    getHistory: { method: 'GET', path: '/api/v3/dashboards/history/:dashboardId', query: 'filter' },
    getVersion: { method: 'GET', path: '/api/v3/dashboards/:dashboardId/version/:version' },
  },
  EndpointsService: {
    getEndpointsByVersion: { method: 'GET', path: '/api/v3/endpoints', query: 'version' },
  },
  EventsService: {
    getAll: { method: 'GET', path: '/api/v3/forms/event/:formId/data', query: 'pageRequest, filter, limitTo' },
    getByEventId: { method: 'GET', path: '/api/v3/forms/event/:formId/data/:eventId' },
    save: { method: 'POST', path: '/api/v3/forms/event/:formId/data/:eventId', body: 'event, metadata' },
    getHistory: { method: 'GET', path: '/api/v3/forms/event/:formId/data/history/:eventId', query: 'filter' },
    getHistoryForAllFormData: { method: 'GET', path: '/api/v3/forms/event/:formId/data/history', query: 'filter' },
    getVersion: { method: 'GET', path: '/api/v3/forms/event/:formId/data/:eventId/version/:version' },
    revertToVersion: { method: 'POST', path: '/api/v3/forms/event/:formId/data/:eventId/version/:version/revert' },
  },
  FormSummariesService: {
    getSummaries: { method: 'GET', path: '/api/v3/forms/summaries', query: 'limitTo, incLink, as' },
    getSummaryList: { method: 'GET', path: '/api/v3/forms/summaries/:formType', query: 'as, incLinkedEntryOnly' },
  },
  FormsService: {
    delete: { method: 'DELETE', path: '/api/v3/forms/:formType/:formId' },
    getById: { method: 'GET', path: '/api/v3/forms/:formType/:formId', query: 'as' },
    getHistory: { method: 'GET', path: '/api/v3/forms/:formType/history/:formId', query: 'filter' },
    getHistoryForAllForms: { method: 'GET', path: '/api/v3/forms/:formType/history', query: 'filter' },
    getVersion: { method: 'GET', path: '/api/v3/forms/:formType/:formId/version/:version' },
  },
  GroupAthletesService: {
    getAllGroups: { method: 'GET', path: '/api/v3/group-athletes', query: 'filter' },
    getCurrentGroup: { method: 'GET', path: '/api/v3/group-athletes/current' },
    getGroup: { method: 'GET', path: '/api/v3/group-athletes/:groupId' },
    getTopLevel: { method: 'GET', path: '/api/v3/group-athletes/top-level' },
  },
  GroupsService: {
    getGroup: { method: 'GET', path: '/api/v3/groups/:groupId/parents' },
  },
  ProfilesService: {
    save: { method: 'POST', path: '/api/v3/forms/profile/:formId/data/:id', body: 'profile' },
    getHistory: { method: 'GET', path: '/api/v3/forms/profile/:formId/data/history/:id', query: 'filter' },
    getHistoryForAllFormData: { method: 'GET', path: '/api/v3/forms/profile/:formId/data/history', query: 'filter' },
    getVersion: { method: 'GET', path: '/api/v3/forms/profile/:formId/data/:id/version/:version' },
    revertToVersion: { method: 'POST', path: '/api/v3/forms/profile/:formId/data/:id/version/:version/revert' },
  },
  QueuesService: {
    getStats: { method: 'GET', path: '/api/v3/queues/stats', query: 'jobTypes' },
  },
  UserHistoryService: {
    getAll: { method: 'GET', path: '/api/v3/users/:userId/history', query: 'filter' },
    getDashboardBuilderHistory: { method: 'GET', path: '/api/v3/users/:userId/history/dashboards', query: 'filter' },
    getFormDataHistory: { method: 'GET', path: '/api/v3/users/:userId/history/form-data', query: 'filter' },
    getFormsHistory: { method: 'GET', path: '/api/v3/users/:userId/history/forms', query: 'filter' },
  },
  WebhookConfigService: {
    deleteById: { method: 'DELETE', path: '/api/v3/webhooks/:id' },
    findAll: { method: 'GET', path: '/api/v3/webhooks' },
    findById: { method: 'GET', path: '/api/v3/webhooks/:id' },
    getWebhookStats: { method: 'GET', path: '/api/v3/webhooks/:id/stats' },
    test: { method: 'GET', path: '/api/v3/webhooks/:id/test/conn' },
    updateById: { method: 'PUT', path: '/api/v3/webhooks/:id', body: 'webhookConfig' },
    updateField: { method: 'PATCH', path: '/api/v3/webhooks/:id', body: 'request' },
    upsert: { method: 'POST', path: '/api/v3/webhooks', body: 'webhookConfigRequest' },
  },
} satisfies Record<string, Record<string, Route>>
