import { Component, type PropsWithChildren, type ReactNode } from 'react'

import { monitoring } from '@/platform/monitoring'

export interface DrawingFailure {
  error: unknown
  /** Draws anew what failed. */
  tryAgain: () => void
}

interface ErrorBoundaryProps extends PropsWithChildren {
  /** Gives what stands in the place of what could not be drawn. */
  renderFallback: (failure: DrawingFailure) => ReactNode
}

/** What fails to draw would take the whole app away. This reports it, and keeps what is around it. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, { failures: readonly unknown[] }> {
  override state: { failures: readonly unknown[] } = { failures: [] }

  static getDerivedStateFromError(error: unknown) {
    return { failures: [error] }
  }

  override componentDidCatch(error: unknown) {
    monitoring.reportError(error)
  }

  override render() {
    const { children, renderFallback } = this.props
    const { failures } = this.state
    return failures.length > 0 ? renderFallback({ error: failures[0], tryAgain: this.tryAgain }) : children
  }

  private readonly tryAgain = () => this.setState({ failures: [] })
}
