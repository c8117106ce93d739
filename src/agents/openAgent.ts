import { isModuleVisible } from '@/core/config/presentation'
import { navigate } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'
import { analytics } from '@/core/shell/analytics'

export const openAgent = (id: string) => navigate(path`/agent/${id}`)

export const openConversation = ({
  botConfigId,
  conversationId,
}: {
  botConfigId: string
  conversationId: string
}) => navigate(path`/agent/${botConfigId}?conversationId=${conversationId}`)

export const canCall = (agent: { voiceEnabled: boolean }): boolean =>
  agent.voiceEnabled && isModuleVisible('voice_qa')

export function callAgent(
  agentId: string,
  source: 'agent_detail' | 'agents_square' | 'agents_recent' | 'history',
) {
  analytics.custom('agent_voice_entry_click', { agentId, source })
  navigate(path`/pkg-agent/agent/voice-call?id=${agentId}`)
}
