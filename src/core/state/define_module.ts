import type { ActionTree, GetterTree, MutationTree } from 'vuex'

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- for functions that accept every module or payload
type Any = any

/**
 * The state as getters see it. Any field may be missing: the server may have left it out, and after a page reload, the
 * state may come from an older version of the app.
 */
export type StoredState<State> = { [Field in keyof State]: State[Field] | null | undefined }

/**
 * What an action does:
 * - `SET_NAME: ['first_name', 'last_name']` sets these fields. The payload is an array with one value per field.
 * - `SET_NAME(state, payload) { … }` changes the state with its own function.
 */
type Action<State> = readonly (keyof State)[] | ((state: State, payload: Any) => void)

interface ModuleDefinition<State, Actions, GetterValues> {
  /**
   * Returns the initial state. Each field gets a getter with the same name. If the field is missing, its getter returns
   * the initial value.
   */
  state: () => State
  actions: Actions
  /** Additional getters. They replace a field's getter with the same name. */
  getters?: { [Name in keyof GetterValues]: (state: StoredState<State>) => GetterValues[Name] }
}

export type AnyModuleDefinition = ModuleDefinition<Any, Record<string, Action<Any>>, Any>

/** Describes a store module. See index.ts for an example. */
export function defineVuexModule<
  State extends object,
  const Actions extends Record<string, Action<State>>,
  GetterValues extends object = Record<never, never>,
>(definition: ModuleDefinition<State, Actions, GetterValues>) {
  return definition
}

type AnyState = Record<string, unknown>

/** Creates a Vuex module from its definition. The action `SET_NAME` commits the mutation `SAVE_NAME`. */
export function toVuexModule(definition: AnyModuleDefinition) {
  const getters: GetterTree<AnyState, unknown> = {}
  const mutations: MutationTree<AnyState> = {}
  const actions: ActionTree<AnyState, unknown> = {}

  for (const [field, initialValue] of Object.entries(definition.state()))
    getters[field] = (state) => state[field] ?? initialValue
  Object.assign(getters, definition.getters)

  for (const [actionName, action] of Object.entries(definition.actions)) {
    const mutationName = `SAVE_${actionName.replace('SET_', '')}`
    actions[actionName] = ({ commit }, payload) => commit(mutationName, payload)
    mutations[mutationName] = (state, payload) => {
      if (typeof action === 'function') action(state, payload)
      else Object.assign(state, Object.fromEntries(action.map((field, position) => [field, payload[position]])))
    }
  }

  return { namespaced: true, state: definition.state, getters, mutations, actions }
}

/** The values of the given fields, in the same order. */
export type FieldValues<State, Fields> = { -readonly [Position in keyof Fields]: State[Fields[Position] & keyof State] }
