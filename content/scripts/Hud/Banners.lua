--- Large words that come and go: the name of the place on arrival, a new level, a gift, and who has married.
local Hero = require "Logic/Hero"
local Hud = require "Ui/Hud"
local Icons = require "Ui/Icons"
local Motion = require "Ui/Motion"
local Narrator = require "Logic/Story/Narrator"
local Notifications = require "Core/Notifications"
local SkillBar = require "Logic/SkillBar"
local Sound = require "Core/Sound"
local Tables = require "Logic/Tables"
local Texts = require "Core/Texts"
local Wedding = require "Logic/Wedding"
local World = require "Logic/World"

local Banners = require("Ui/Widget").Define "Banners"

local SHOWN_SECONDS, GIFT_SECONDS = 2.4, 4
local LEAP = 0.5
local PLATE_ENDS = 110

function Banners:OnOpen()
  self.level = Hero.level
  self:Listen(Hero.LevelRaised, self.CelebrateLevel)
  self:Listen(Narrator.Presents, self.PresentGift)
  self:Listen(Wedding.Held, self.NameTheCouple)

  -- A copy says for itself where one is, and what to do there. Whoever brings a prize home sees that first.
  if not World.IsCopy() and not Narrator.HasGifts() then
    self:SetPlainText("Arrival/Name", World.copy.name)
    self:SetText("Arrival/Note", "hud.arrival.danger")
    self:Show("Arrival/Note", World.AllowsFights())
    self:Raise("Arrival", Motion.SCENE)
  end
end

function Banners:CelebrateLevel(level)
  self:SetText("LevelUp/Note", "hud.level", level)
  for slot = 1, SkillBar.DODGE do
    local skill = SkillBar.SkillOf(slot)
    if (skill.unlockLv or 0) > self.level and not SkillBar.IsLocked(skill) then
      self:SetText("LevelUp/Note", "hud.level.skill", level, skill.skillName, slot)
      Sound.Play "SkillLevelUp"
    end
  end
  self.level = level
  local plate = self:Get("LevelUp/Plate", UiRect)
  plate.Size = Vector2(self:Get("LevelUp/Note", Text).Extent.x + PLATE_ENDS, plate.Size.y)
  Icons.Show(self:Get("LevelUp/Word", Image), "word_level_up_" .. Texts.Lettering())
  local word = self:Find("LevelUp/Word").Transform
  self:Start("leap", Motion.Run, Motion.BAR, function(share) word.LocalScale = Vector3(1, 1, 1) * (1 + LEAP * (1 - share)) end)
  self:Raise("LevelUp", Motion.CLOSE)
  if alive(Hero.node) then
    Notifications.Send("Player", "ShowPlayerLevelUpEffect", tostring(level))
  end
end

function Banners:PresentGift(id)
  local item = Tables.Row("Item", id)
  Icons.Show(self:Get("Gift/Icon", Image), item.icon)
  self:SetPlainText("Gift/Name", item.name)
  self:SetPlainText("Gift/Line", item.description)
  Sound.Play "GoldDropped"
  self:Raise("Gift", Motion.BAR, GIFT_SECONDS)
end

function Banners:NameTheCouple(one, other)
  self:SetText("Wedding/Names", "spouse.wedding", one, other)
  self:Raise("Wedding", Motion.SCENE)
end

-- One at a time.
function Banners:Raise(name, seconds, shownSeconds)
  if self.group then
    self.group.Alpha = 0
  end
  self.group, Hud.hasBanner = self:Get(name, Group), true
  self:Start("banner", function()
    Motion.Fade(self.group, 1, seconds)
    Routine.WaitUnscaled(shownSeconds or SHOWN_SECONDS)
    Motion.Fade(self.group, 0, Motion.SCENE)
    Hud.hasBanner = false
  end)
end

return Banners
