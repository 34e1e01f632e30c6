import { randomUUID } from 'node:crypto'
import type { TokenResponse } from '@/core/http'
import type { Learner } from './data/learners'

/** Access tokens that run out, refresh tokens and links that work once. */
export function createSessions(tokenSeconds: number, issueRealtimeToken: (userId: number | string) => string) {
  const accessTokens = new Map<string, { learner: Learner; until: number }>()
  const onceOnly = new Map<string, Learner>()

  const issueOnce = (learner: Learner) => {
    const token = randomUUID()
    onceOnly.set(token, learner)
    return token
  }

  return {
    startSession(learner: Learner): TokenResponse {
      const access_token = randomUUID()
      accessTokens.set(access_token, { learner, until: Date.now() + tokenSeconds * 1000 })
      return { access_token, refresh_token: issueOnce(learner), user_firebase_token: issueRealtimeToken(learner.record.id) }
    },
    /** For links that sign a learner in. */
    issueLinkToken: issueOnce,
    /** Whose refresh or link token it is; it works no second time. */
    redeem(token: string) {
      const learner = onceOnly.get(token)
      onceOnly.delete(token)
      return learner
    },
    learnerOf(accessToken: string) {
      const session = accessTokens.get(accessToken)
      return session && session.until > Date.now() ? session.learner : undefined
    },
    /** From now on all access tokens count as run out; refresh tokens still work. */
    expireTokens: () => accessTokens.clear(),
  }
}
