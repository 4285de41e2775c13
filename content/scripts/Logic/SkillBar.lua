--- Which skill each button casts, and which buttons a level script has hidden. Slots are numbered as the compiled buttons' are.
local Hero = require "Logic/Hero"
local Notifications = require "Core/Notifications"
local Signal = require "Core/Signal"
local Tables = require "Logic/Tables"
local World = require "Logic/World"

local SkillBar = { DODGE = 5, MORPH = 6, ATTACK = 7, Changed = Signal.New() }
local hidden

--- The skill's row. Nil for the transformation of a hero without a companion.
function SkillBar.SkillOf(slot)
  local role = Tables.Row("Role", Hero.job)
  if slot == SkillBar.MORPH then
    local companion = Tables.Row("Item", HeroView.Companion)
    return companion and Tables.Row("Skill", companion.connectSkill[1])
  end
  return Tables.Row("Skill", slot == SkillBar.ATTACK and role.att[1] or role.skill[slot])
end

--- The compiled buttons cast whatever is pressed: the lock is the scripts' alone.
function SkillBar.IsLocked(skill)
  return (skill.unlockLv or 0) > Hero.level
end

function SkillBar.IsHidden(slot)
  return hidden[slot] == true
end

function SkillBar.Reset()
  hidden = {}
end

function SkillBar.Start()
  Notifications.Listen("SetSkillButtonVisible", nil, function(order)
    hidden[order[1]] = not order[2]
    SkillBar.Changed:Raise()
  end)
  World.Left:Listen(SkillBar.Reset)
end

return SkillBar
