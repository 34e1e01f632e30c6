import type { AnyModuleDefinition, FieldValues } from './define_module'
import type { modules } from './store'

// The names of all getters and actions, and the types of their values. They are derived from the definitions of the
// modules, so there is nothing to edit here when you add a field. Examples:
//
//   GetterValue<'common/email'>           is string
//   ActionPayload<'common/SET_CLIENT'>    is [Id]

type Modules = typeof modules
type ModuleName = keyof Modules

// --- The types of a single module ---

type StateOf<M extends AnyModuleDefinition> = ReturnType<M['state']>
type CustomGettersOf<M extends AnyModuleDefinition> = NonNullable<M['getters']>

type GetterNameOf<M extends AnyModuleDefinition> = (keyof StateOf<M> | keyof CustomGettersOf<M>) & string
type GetterValueOf<M extends AnyModuleDefinition, Name> = Name extends keyof CustomGettersOf<M>
  ? ReturnType<CustomGettersOf<M>[Name]>
  : StateOf<M>[Name & keyof StateOf<M>]

type ActionNameOf<M extends AnyModuleDefinition> = keyof M['actions'] & string
/** The second parameter of the action's function, or the values of the action's fields. */
type ActionPayloadOf<M extends AnyModuleDefinition, Name> = M['actions'][Name & string] extends infer Action
  ? Action extends (state: never, payload: infer Payload) => void
    ? Payload
    : FieldValues<StateOf<M>, Action>
  : never

// --- The types of the whole store ---

/** "common/email", "common/id" … */
export type GetterName = { [M in ModuleName]: `${M}/${GetterNameOf<Modules[M]>}` }[ModuleName]
export type GetterValue<Name extends GetterName> = Name extends `${infer M extends ModuleName}/${infer Getter}`
  ? GetterValueOf<Modules[M], Getter>
  : never

/** "common/SET_CLIENT", "common/SET_COUNTRY" … */
export type ActionName = { [M in ModuleName]: `${M}/${ActionNameOf<Modules[M]>}` }[ModuleName]
export type ActionPayload<Name extends ActionName> = Name extends `${infer M extends ModuleName}/${infer Action}`
  ? ActionPayloadOf<Modules[M], Action>
  : never
