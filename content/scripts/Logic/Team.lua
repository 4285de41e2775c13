--- The hero's team: members is the server's list, and empty without one.
local AutoPlay = require "Logic/AutoPlay"
local Faction = require "Logic/Faction"
local Hero = require "Logic/Hero"
local Invitations = require "Logic/Invitations"
local Notifications = require "Core/Notifications"
local Prompts = require "Ui/Prompts"
local Signal = require "Core/Signal"
local Tables = require "Logic/Tables"
local World = require "Logic/World"

local Team = { CAPACITY = 4, Changed = Signal.New() }

local checking

-- The leader whose leaving is the last news.
local formerLeader

local function setFollowing(follows)
  Team.isFollowing = follows
  Team.Changed:Raise()
end

-- A follower who has cast off alone is refused on arrival, and stands under auto-play that leads nowhere.
local function onFollowing(answer)
  if Team.isFollowing and answer.error then
    AutoPlay.Stop()
  end
  setFollowing(answer.follow)
end

-- Nobody leads the hero any more, and in a copy the foes do not wait until the player has noticed.
local function onLeadEnded()
  setFollowing(false)
  if World.IsCopy() then
    AutoPlay.Fight()
  end
end

local function letGo()
  AutoPlay.Stop()
  onLeadEnded()
end

local function onLeaderGone()
  local leader = Team.Leader()
  if leader and HeroView.IsFollowing then
    letGo()
    Invitations.Announce("team.leaderLeft", leader.teamerName)
  end
end

-- If not, the player has sent the hero out after them.
local function isLeaderInCopy()
  return World.IsCopy() and (Team.Leader() or {}).teamerMapId == World.mapId
end

-- Auto-play takes the following up again after a transformation. The leader may have left or changed meanwhile.
local function confirmFollowing()
  if not (Team.CanFollow() and (isLeaderInCopy() or not World.IsCopy())) then
    return letGo()
  end
  Network.Ask("FollowTeam", { follow = true }, function(answer)
    if answer.error then
      letGo()
    end
  end)
end

local function onMembers(message)
  local wasInCopy = isLeaderInCopy()
  Team.members = message.teamInfo and message.teamInfo.teamers or {}
  Team.Changed:Raise()
  if wasInCopy and not isLeaderInCopy() then
    onLeaderGone()
  end
end

local function onEnd()
  Team.Reset()
  Team.Changed:Raise()
end

local function onLeft(news)
  local member = Team.Find(news.teamerId)
  if news.teamerId == Hero.guid then
    Prompts.Tip "team.youLeft"
    onEnd()
  elseif member then
    formerLeader = member.isLeader and member.teamerName
    Prompts.Tip("team.left", member.teamerName)
  end
end

local function onLeader(news)
  if news.teamerId == Hero.guid then
    Invitations.Announce(formerLeader and "team.inherited" or "team.youLead", formerLeader)
  end
  formerLeader = nil
end

local function onHealth(news)
  local member = Team.Find(news.teamerId)
  if member then
    member.teamerCurHp, member.teamerMaxHp = news.curHp, news.maxHp
    Team.Changed:Raise()
  end
end

local function onInvitation(offer)
  local function wording() return not Team.Find(offer.inviterGuid) and "team.invitation" end
  Invitations.Put(wording, { offer.inviterName }, function(agrees)
    Network.Ask("HandleInviteJoinTeam", { inviterGuid = offer.inviterGuid, result = agrees }, Prompts.Refused)
  end)
end

local function onInvitationAnswered(news)
  Invitations.Announce(news.result and "company.joined" or "company.declined", news.invitedInfo.teamerName)
end

-- Auto-play only knows that it cannot follow there, and would follow out of a run that is not over.
local function onLeaderPosition(answer)
  local at = answer.teamerPosition
  local copy = HeroView.IsFollowing and at and at.metaMapId ~= World.copyId and Tables.Row("Copy", at.metaMapId)
  if copy and (World.copy.teamNum > 0 or isLeaderInCopy()) then
    onLeaderGone()
  elseif copy and copy.teamNum > 0 then
    -- The question whether one comes along is on its way.
    AutoPlay.Stop()
  elseif copy and copy.ID == Faction.YARD and Faction.HasMember(Team.Leader().teamerId) then
    AutoPlay.Stop()
    Invitations.Announce "team.inYard"
  end
end

-- Who stands in that copy, unless the hero does too.
local function hostOf(call)
  local mapId = bit.lshift(call.copyId, 16) + call.line
  for _, member in ipairs(World.mapId ~= mapId and Team.Others() or {}) do
    if member.teamerMapId == mapId then
      return member.teamerName
    end
  end
end

local function answerCall(copyId, agrees)
  Network.Ask("TeamReadyEnterCopy", { copyId = copyId, isReady = agrees and 1 or 0 }, Prompts.Refused)
end

local function onJourney(call)
  local copy = Tables.Row("Copy", call.copyId)
  if Hero.level < copy.minLevel then
    return Invitations.Announce("team.journey.youStay", copy.name, copy.minLevel)
  end
  local function wording()
    return hostOf(call) and (World.IsCopy() and "team.journey.endsRun" or "team.journey")
  end
  Invitations.Put(wording, { hostOf(call), copy.name }, function(agrees) answerCall(call.copyId, agrees) end)
end

local function onStaying(news)
  local member, copy = Team.Find(news.teamerId), Tables.Row("Copy", news.copyId)
  if member then
    Invitations.Announce(member.teamerLevel < copy.minLevel and "team.journey.tooLow" or "company.declined", member.teamerName, copy.minLevel)
  end
end

local function stopFollowing()
  if Team.isFollowing then
    Team.isFollowing = false
    Network.Send("C2S_FollowTeam", { follow = false })
    Team.Changed:Raise()
  end
end

-- Auto-play begins and ends following also without a word to the server. It stops for a moment whenever it changes its mode.
local function onAutoPlayState()
  Routine.Stop(checking)
  checking = Routine.Start(function()
    Routine.NextFrame()
    if not AutoPlay.isOn and World.isStanding then
      stopFollowing()
    elseif HeroView.IsFollowing and not Team.isFollowing then
      confirmFollowing()
    elseif Team.isFollowing and not HeroView.WillFollow then
      -- Another aim has the hero now. The server's answer would end that too.
      setFollowing(false)
    end
  end)
end

function Team.Find(guid)
  for _, member in ipairs(Team.members) do
    if member.teamerId == guid then
      return member
    end
  end
end

--- A new list of the members but the hero.
function Team.Others()
  local others = {}
  for _, member in ipairs(Team.members) do
    others[#others + 1] = member.teamerId ~= Hero.guid and member or nil
  end
  return others
end

function Team.Leader()
  for _, member in ipairs(Team.members) do
    if member.isLeader then
      return member
    end
  end
end

function Team.IsLeader()
  return (Team.Find(Hero.guid) or {}).isLeader or false
end

--- Who is in a team's copy ahead of the leader stays there.
function Team.CanFollow()
  local leader = Team.Leader()
  return leader ~= nil and not Team.IsLeader() and (leader.teamerMapId == World.mapId or not World.copy or World.copy.teamNum == 0)
end

function Team.CanInvite()
  return #Team.members == 0 or (Team.IsLeader() and #Team.members < Team.CAPACITY)
end

function Team.Invite(guid, name)
  Invitations.Send("InviteJoinTeam", { invitedGuid = guid }, name)
end

function Team.Leave()
  Network.Ask("LeaveTeam", {}, Prompts.Refused)
end

function Team.Remove(member)
  Network.Ask("KickoutTeam", { teamerId = member.teamerId }, Prompts.Refused)
end

function Team.MakeLeader(member)
  Network.Ask("ChangeLeader", { teamerId = member.teamerId }, Prompts.Refused)
end

--- Nobody can be followed into a copy. Where a team plays together, the hero goes there, and follows on arrival.
function Team.ToggleFollowing()
  local mapId = Team.isFollowing and World.mapId or Team.Leader().teamerMapId
  local copyId = MapUtil.GetCopyMetaID(mapId)
  local copy = Tables.Row("Copy", copyId)
  if mapId ~= World.mapId and World.IsCopy(copy) and copy.teamNum == 0 then
    -- Auto-play would find out only after it had let go of whatever the hero was at.
    Prompts.Tip "队长在副本中，无法跟随"
  elseif mapId == World.mapId or copy.teamNum == 0 then
    Network.Ask("FollowTeam", { follow = not Team.isFollowing }, Prompts.Refused)
  elseif World.IsCopy() then
    -- The hero's own run would be lost.
    onJourney { copyId = copyId, line = MapUtil.GetLine(mapId) }
  else
    answerCall(copyId, true)
  end
end

function Team.Reset()
  Team.members, Team.isFollowing, formerLeader = {}, false, nil
end

function Team.Start()
  Network.Listen("S2C_SyncTeam", onMembers)
  Network.Listen("S2C_NotifyDismissTeam", onEnd)
  Network.Listen("S2C_NotifyLeaveTeam", onLeft)
  Network.Listen("S2C_NotifyKickoutTeam", onLeft)
  Network.Listen("S2C_TeamerHpChanged", onHealth)
  Network.Listen("S2C_NotifyInviteJoinTeam", onInvitation)
  Network.Listen("S2C_NotifyHandleInviteJoinTeam", onInvitationAnswered)
  Network.Listen("S2C_FollowTeam", onFollowing)
  Network.Listen("S2C_NotifyChangeLeader", onLeader)
  Network.Listen("S2C_TeamLeaderPosition", onLeaderPosition)
  Network.Listen("S2C_NotifyTeamEnterCopy", onJourney)
  Network.Listen("S2C_NotifyTeamReadyEnterCopy", onStaying)
  Notifications.Listen("AI", "SetMasterAIState", onAutoPlayState)
  Notifications.Listen("Team", "CheckAndStopMasterFollow", stopFollowing)
  Notifications.Listen("FollowTeam", nil, onLeadEnded)
end

return Team
