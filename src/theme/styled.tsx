import type { ComponentType } from 'react'
import type { StyleProp } from 'react-native'

import { useTheme } from './ThemeProvider'

/** Classes that hold while the prop of that name is true, or one set of classes for each of its values. */
type Variants = Readonly<Record<string, string | Readonly<Record<string, string>>>>

type VariantProps<Given> = Given extends Variants
  ? { [Name in keyof Given]?: (Given[Name] extends string ? boolean : keyof Given[Name]) | undefined }
  : unknown

const classesOf = (variant: Variants[string], value: unknown) => {
  if (typeof variant === 'string') return value === true ? variant : undefined
  return variant[String(value)]
}

/**
 * A component in the style of some classes, in whatever theme holds when it's drawn. Variants go over these classes,
 * and the caller's own style over both.
 */
export const styled = <Props extends { style?: StyleProp<unknown> }, Given extends Variants | undefined = undefined>(
  Component: ComponentType<Props>,
  classes: string,
  variants?: Given,
) => {
  const variantClasses = Object.entries<Variants[string]>(variants ?? {})
  const Styled = (props: Props & VariantProps<Given>) => {
    const { applyStyle } = useTheme()
    const chosen = variantClasses.map(([name, variant]) => classesOf(variant, Reflect.get(props, name)))
    const style = [applyStyle(classes), ...chosen.map((extra) => extra && applyStyle(extra)), props.style]
    return <Component {...props} style={style} />
  }
  Styled.displayName = `Styled(${Component.displayName ?? Component.name})`
  return Styled
}
