local Hero = require "Logic/Hero"
local Parts = require "Panels/Company/Parts"
local Tables = require "Logic/Tables"
local Team = require "Logic/Team"
local Texts = require "Core/Texts"
local World = require "Logic/World"

local function placeOf(member)
  local copy = Tables.Row("Copy", MapUtil.GetCopyMetaID(member.teamerMapId))
  return World.HasLines(copy) and Texts.Get("team.place", copy.name, MapUtil.GetLine(member.teamerMapId)) or copy.name
end

local function rowOf(member)
  local isHero = member.teamerId == Hero.guid
  return {
    icon = member.characterType,
    isLeader = member.isLeader,
    title = isHero and Texts.Get("company.you", member.teamerName) or member.teamerName,
    detail = Parts.ClassAndLevel(member.characterType, member.teamerLevel),
    remark = placeOf(member),
    actions = Team.IsLeader() and not isHero and {
      Parts.Action("team.remove", Team.Remove, member),
      Parts.Action("team.lead", Team.MakeLeader, member),
    } or nil,
  }
end

local function recruiting(panel)
  return {
    emblem = "menu_team",
    heading = Texts.Get(#Team.members > 0 and "company.nearby" or "team.none"),
    note = Texts.Get "team.note",
    rows = Parts.Invitable(panel, function(guid) return not Team.Find(guid) end, Team.Invite),
    empty = Texts.Get "company.nobody",
    actions = { #Team.members > 0 and Parts.View(panel, "company.back") or nil },
  }
end

return function(panel)
  -- Escape leads back only from a view that is shown.
  panel.view = #Team.members > 0 and Team.CanInvite() and panel.view
  if #Team.members == 0 or panel.view then
    return recruiting(panel)
  end

  local rows = {}
  for place, member in ipairs(Team.members) do
    rows[place] = rowOf(member)
  end
  local main = Team.IsLeader() and Parts.View(panel, "company.invite", recruiting, not Team.CanInvite())
    or Team.isFollowing and Parts.Action("team.stopFollowing", Team.ToggleFollowing)
    or Parts.Action("team.follow", Team.ToggleFollowing, nil, not Team.CanFollow())
  return { rows = rows, actions = { Parts.Action("team.leave", Team.Leave), main } }
end
