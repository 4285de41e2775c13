--- The hero's faction: info and members, both nil without one; and all, the list of every faction as it was last asked for.
local Hero = require "Logic/Hero"
local Invitations = require "Logic/Invitations"
local Notifications = require "Core/Notifications"
local Prompts = require "Ui/Prompts"
local Signal = require "Core/Signal"
local Tables = require "Logic/Tables"
local World = require "Logic/World"

local Faction = { YARD = 4, Changed = Signal.New() }

-- By the other faction's GUID as a text: true, and the server's time of the declaration.
local enemies, wars

local function keyOf(faction)
  return faction and Int64.Text(faction.factionGuid) or ""
end

local function onFaction(message)
  Faction.info, Faction.members, enemies, wars = message.factionInfo, message.members, {}, {}
  local feuds = message.enemyInfo or { enemys = {}, wars = {} }
  for _, feud in ipairs(feuds.enemys) do
    enemies[keyOf(feud.factionInfo)] = true
  end
  for _, feud in ipairs(feuds.wars) do
    wars[keyOf(feud.factionInfo)] = tonumber(feud.time)
  end

  -- Whose name is red depends on one's own faction too.
  Notifications.Send("Player", "UpdateAllPlayerRedName")
  Faction.Changed:Raise()
end

local function onMembers(news)
  Faction.members = news.members
  Faction.Changed:Raise()
end

local function onInfo(news)
  Faction.info = news.factionInfo
  Faction.Changed:Raise()
end

-- After a reconnect the server says so to everybody without a faction.
local function onEnd(answer)
  if answer.error or not Faction.info then
    return
  end
  Faction.Reset()
  Notifications.Send("Master", "SyncMasterFactionClear")
  Notifications.Send("Player", "UpdateAllPlayerRedName")
  Faction.Survey()
  Faction.Changed:Raise()
end

local function onEnemy(news)
  enemies[keyOf(news.enemyInfo and news.enemyInfo.factionInfo)] = news.add or nil
  Faction.Changed:Raise()
end

local function onWar(news)
  local feud = news.enemyFaction
  if not (feud and feud.factionInfo) then
    return
  end
  wars[keyOf(feud.factionInfo)] = tonumber(feud.time)
  Invitations.Announce("faction.warBegun", feud.factionInfo.factionName)
  Faction.Changed:Raise()
end

local function onInvitation(offer)
  local function wording() return not Faction.HasMember(offer.inviterGuid) and "faction.invitation" end
  Invitations.Put(wording, { offer.inviterName, offer.factionName }, function(agrees)
    Network.Ask("FactionInviteRespond", { inviterGuid = offer.inviterGuid, agreed = agrees }, Prompts.Refused)
  end)
end

local function onApplication(news)
  local applicant = news.members[1]
  local function wording() return not Faction.HasMember(applicant.guid) and "faction.application" end
  Invitations.Put(wording, { applicant.name }, function(agrees)
    Network.Ask("FactionApplyOperate", { characterGuid = applicant.guid, agreed = agrees }, Prompts.Refused)
  end)
end

function Faction.IsChief()
  return Faction.info ~= nil and Faction.info.bangZhuGuid == Hero.guid
end

function Faction.HasMember(guid)
  for _, member in ipairs(Faction.members or {}) do
    if member.guid == guid then
      return true
    end
  end
  return false
end

function Faction.IsEnemy(faction)
  return enemies[keyOf(faction)] or false
end

function Faction.IsAtWar(faction)
  local since = wars[keyOf(faction)]
  return since ~= nil and tonumber(ServerDateTime.GetTimeMillis()) - since < Tables.Global().xuanZhanTime * 1000
end

function Faction.Survey()
  Network.Ask("FactionRank", {}, function(answer)
    Faction.all = answer.factionInfos
    Faction.Changed:Raise()
  end)
end

--- The function is called if the name is refused.
function Faction.Found(name, refused)
  Network.Ask("FactionCreate", { factionName = name }, function(answer)
    return Prompts.Refused(answer) and refused()
  end)
end

function Faction.Apply(faction)
  Invitations.Send("FactionApply", { factionGuid = faction.factionGuid }, faction.bangZhuName)
end

function Faction.Invite(guid, name)
  Invitations.Send("FactionInvite", { characterGuid = guid }, name)
end

function Faction.Leave()
  Network.Ask("FactionMemberQuit", {}, Prompts.Refused)
end

function Faction.ToggleEnemy(faction)
  Network.Ask("FactionEnemyOperate", { factionGuid = faction.factionGuid, add = not Faction.IsEnemy(faction) }, Prompts.Refused)
end

function Faction.DeclareWar(faction)
  Network.Ask("FactionEnemyWar", { factionGuid = faction.factionGuid }, Prompts.Refused)
end

function Faction.VisitYard()
  World.Travel(Faction.YARD)
end

function Faction.Reset()
  Faction.info, Faction.members, Faction.all, enemies, wars = nil, nil, {}, {}, {}
end

function Faction.Start()
  Network.Listen("S2C_SyncFactionInfo", onFaction)
  Network.Listen("S2C_FactionMemberQuit", onEnd)
  Network.Listen("S2C_FactionMemberUpdate", onMembers)
  Network.Listen("S2C_FactionInfoUpdate", onInfo)
  Network.Listen("S2C_NotifyFactionEnemy", onEnemy)
  Network.Listen("S2C_NotifyFactionEnemyWar", onWar)
  Network.Listen("S2C_FactionInviteNotify", onInvitation)
  Network.Listen("S2C_FactionApplyListUpdate", onApplication)
  Network.Listen("S2C_FactionInviteRespondNotify", function(news)
    Invitations.Announce(news.aggreed and "company.joined" or "company.declined", news.invitedName)
  end)
end

return Faction
