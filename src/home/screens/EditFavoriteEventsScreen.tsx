/*
 * Binds the shared favourites editor to event forms. The visible forms are cut down to id and
 * displayed name and sorted by that name, while the chosen ids are read from and sent through the
 * user store. Each press that adds one is also tracked.
 */
import { observer } from 'mobx-react-lite'

import { track } from '@/analytics'
import { FormType } from '@/api'
import { sortStrings } from '@/forms/engine'
import { useForms } from '@/forms/entry'
import { useUser } from '@/session'

import { EditFavorites } from './editing/EditFavorites'

export const EditFavoriteEventsScreen = observer(() => {
  const [forms, user] = [useForms(), useUser()]
  const { allVisibleEventForms, eventFailure: failure, isEventRefreshing: isRefreshing } = forms
  return (
    <EditFavorites
      kind="events"
      list={{ failure, isRefreshing, refresh: () => forms.fetchForms(FormType.EVENT) }}
      offered={allVisibleEventForms
        .map(({ id, favoriteName: name }) => ({ id, name }))
        // The list is sorted by the names that the server gives, which aren't always those that the user reads.
        .toSorted((one, other) => sortStrings(one.name, other.name))}
      searchScreen="EditFavouriteEvents"
      server={{
        // Looked up at each call, because the editor merges what is here after a save with edits
        // made meanwhile.
        read: () => user.user?.favoriteEvents,
        send: (ids, before) => user.setFavoriteEvents(ids, before),
      }}
      onAdd={() => track('Form Favourited')}
    />
  )
})
