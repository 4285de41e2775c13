local Hero = require "Logic/Hero"
local Inventory = require "Logic/Inventory"
local Marriage = require "Logic/Marriage"
local Neighbours = require "Logic/Neighbours"
local Parts = require "Panels/Company/Parts"
local Tables = require "Logic/Tables"
local Team = require "Logic/Team"
local Texts = require "Core/Texts"

local function couple(other, line)
  return { { icon = Hero.job, title = Hero.name, detail = Texts.Get "spouse.you" }, other, line = line }
end

local function married(record)
  local title, days = Tables.Global().marryTitleId, Marriage.Days()
  local isShown = Inventory.title == title
  return {
    couple = couple({
      icon = record.spouseCharacterType,
      title = record.spouseName,
      detail = Texts.Get(Neighbours.IsInSight(record.spouseGuid) and "spouse.near" or "spouse.far"),
    }, Texts.Get(days == 0 and "spouse.today" or days == 1 and "spouse.yesterday" or "spouse.days", days)),
    actions = {
      Parts.GraveAction("spouse.part", "spouse.part.question", record.spouseName, Marriage.Divorce),
      Parts.Action(isShown and "spouse.hideTitle" or "spouse.showTitle", Inventory.ShowTitle, isShown and 0 or title),
    },
  }
end

return function()
  if Marriage.record then
    return married(Marriage.record)
  end

  local other = #Team.members == 2 and Team.Others()[1]
  return {
    couple = other and couple({ icon = other.characterType, title = other.teamerName, detail = Texts.Get "spouse.teammate" }, Texts.Get "spouse.ready")
      or couple({ icon = "menu_friends", title = Texts.Get "spouse.someone" }, Texts.Get "spouse.how"),
    actions = { Parts.Action("spouse.propose", Marriage.Propose, other and other.teamerName, not other) },
  }
end
