local Faction = require "Logic/Faction"
local Hero = require "Logic/Hero"
local Parts = require "Panels/Company/Parts"
local Tables = require "Logic/Tables"
local Texts = require "Core/Texts"
local World = require "Logic/World"

local FLAGS = { "flag_jade", "flag_lacquer", "flag_indigo", "flag_gold" }

local function flagOf(faction)
  return FLAGS[tonumber(faction.factionGuid % #FLAGS) + 1]
end

local function headcount(faction)
  return Texts.Get(faction.memberCount == 1 and "faction.sizeOne" or "faction.size", faction.bangZhuName, faction.memberCount)
end

local function otherFactions(actionsFor)
  local rows = {}
  for _, faction in ipairs(Faction.all) do
    if not Faction.info or faction.factionGuid ~= Faction.info.factionGuid then
      local standing = Faction.IsAtWar(faction) and "faction.atWar" or Faction.IsEnemy(faction) and "faction.isEnemy"
      rows[#rows + 1] = {
        icon = flagOf(faction),
        title = faction.factionName,
        detail = headcount(faction),
        remark = standing and Texts.Get(standing),
        actions = actionsFor(faction),
      }
    end
  end
  return rows
end

local function alone(panel)
  local field = panel:Get("Window/Name", InputField)
  local function found()
    Faction.Found(field.Value:match "^%s*(.-)%s*$", function() return panel.closed or panel:Blame(field) end)
  end
  return {
    emblem = "menu_guild",
    heading = Texts.Get "faction.none",
    note = Texts.Get "faction.none.note",
    rows = otherFactions(function(faction) return { Parts.Action("faction.join", Faction.Apply, faction) } end),
    empty = Texts.Get "faction.noOthers",
    hasNameField = true,
    actions = { Parts.Action("faction.found", found) },
  }
end

local function rivals(panel)
  return {
    emblem = "fight_guild",
    heading = Texts.Get "faction.rivals",
    note = Texts.Get(Faction.IsChief() and "faction.rivals.note" or "faction.rivals.chiefOnly"),
    rows = otherFactions(function(faction)
      return Faction.IsChief() and {
        Parts.Action(Faction.IsEnemy(faction) and "faction.forgive" or "faction.enemy", Faction.ToggleEnemy, faction),
        Parts.Action("faction.war", Faction.DeclareWar, faction, Faction.IsAtWar(faction)),
      } or nil
    end),
    empty = Texts.Get "faction.noOthers",
    actions = { Parts.View(panel, "company.back") },
  }
end

local function recruiting(panel)
  return {
    emblem = flagOf(Faction.info),
    heading = Texts.Get "company.nearby",
    note = Texts.Get("faction.invite.note", Faction.info.factionName),
    rows = Parts.Invitable(panel, function(guid) return not Faction.HasMember(guid) end, Faction.Invite),
    empty = Texts.Get "company.nobody",
    actions = { Parts.View(panel, "company.back") },
  }
end

local function members(panel)
  local rows, info = {}, Faction.info
  for place, member in ipairs(Faction.members) do
    local office = Tables.Row("FactionOperation", member.position)
    rows[place] = {
      icon = member.characterType,
      isLeader = office ~= nil,
      title = member.guid == Hero.guid and Texts.Get("company.you", member.name) or member.name,
      detail = Texts.Get("faction.member", office and office.gangPositionName or Texts.Get "帮众", member.level),
      remark = Texts.Get(member.online and "company.online" or "company.offline"),
    }
  end
  return {
    emblem = flagOf(info),
    heading = info.factionName,
    note = headcount(info),
    rows = rows,
    actions = {
      Parts.GraveAction("faction.leave", "faction.leave.question", info.factionName, Faction.Leave),
      Parts.View(panel, "faction.rivals", rivals),
      Parts.Action("faction.yard", Faction.VisitYard, nil, World.IsCopy() or World.copyId == Faction.YARD),
      Parts.View(panel, "company.invite", recruiting),
    },
  }
end

return function(panel)
  panel.view = Faction.info and panel.view
  return (panel.view or Faction.info and members or alone)(panel)
end
