--- Icons, locks and keys of the skill buttons. Their compiled component casts, and shows the cool-downs of the four skills.
local AutoPlay = require "Logic/AutoPlay"
local Hero = require "Logic/Hero"
local Icons = require "Ui/Icons"
local Motion = require "Ui/Motion"
local SkillBar = require "Logic/SkillBar"
local Texts = require "Core/Texts"

local Skills = require("Ui/Widget").Define "Skills"

local NAMES = { "Skill1", "Skill2", "Skill3", "Skill4", "Dodge", "Morph", "Attack" }
local KEYS = { Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4, Key.Space, Key.R, Key.J }
local PULSE_SECONDS = 1.2

-- Seconds that a press waits, where that is longer than usual. Who presses for the dodge in a skill means its end, and the wait counts from there.
-- Auto-play begins one blow right after the other, and nobody presses for the transformation twice.
local PATIENCE = { [SkillBar.DODGE] = 1, [SkillBar.MORPH] = 3 }

-- So soon after the hero's foe has fallen, a press was meant for that one, and must not send the hero to somebody far away.
local SECONDS_AFTER_A_FALL = 1.5

local function describe(slot)
  local skill = SkillBar.SkillOf(slot)
  local note = SkillBar.IsLocked(skill) and Texts.Get("skill.locked", skill.unlockLv)
    or slot == SkillBar.MORPH and Texts.Get "skill.needs_rage"
    or slot == SkillBar.ATTACK and Texts.Get "skill.hold"
    or Texts.Get("skill.cool_down", (skill.CD or 0) / 1000)
  return skill.skillName, ("%s\n<color=#f2b84b>%s</color>"):format(skill.skillDescription or "", note)
end

local function isCoolingDown(slot)
  return HeroView.SecondsUntilReady(slot) > 0
end

-- The button would drop a press that comes while a skill runs. But as a click does, it takes the hero back from auto-play at once;
-- only the transformation lets that go on afterwards. Whoever then sends the hero elsewhere by mouse no longer means the press.
function Skills:CanCast(item, slot)
  return function()
    if slot ~= SkillBar.MORPH and AutoPlay.isOn then
      if not self.hud.wasLed then
        self.hud.pressed = nil
        return false
      end
      self.hud.wasLed = false
      AutoPlay.Stop()
    end
    if slot == SkillBar.DODGE and HeroView.IsInSkill then
      self.hud.patience = PATIENCE[slot]
    end
    return item:EnableSkill(true, true, false)
  end
end

function Skills:IsMeantForTheFallen()
  return Time.UnscaledNow - self.foughtAt < SECONDS_AFTER_A_FALL
    and not CharacterView.IsAlive(self.foe) and not CharacterView.IsAlive(HeroView.Target)
end

-- A press that finds no foe at hand is forgotten: if it waited, it would outlast those seconds.
function Skills:CanStrike(item, slot)
  local isReady = self:CanCast(item, slot)
  return function()
    if self:IsMeantForTheFallen() and not HeroView.LockFoeAtHand() then
      self.hud.pressed = nil
      return false
    end
    return isReady()
  end
end

function Skills:OnOpen()
  self.foe, self.foughtAt = 0, -math.huge
  for slot, name in ipairs(NAMES) do
    local item, seeksNobody = self:Get(name, SkillButtonItem), slot == SkillBar.DODGE or slot == SkillBar.MORPH
    self:BindKey(name, KEYS[slot], seeksNobody and self:CanCast(item, slot) or self:CanStrike(item, slot), PATIENCE[slot])
    self:Announce(name)
    if slot ~= SkillBar.MORPH then
      self:On(self:Get(name, Button).Clicked, AutoPlay.Stop)
    end
    self:Explain(name, describe, slot, isCoolingDown)
  end
  local canStrike = self:CanStrike(self:Get("Attack", SkillButtonItem), SkillBar.ATTACK)
  self:BindKey("Attack", Key.RightMouse, function()
    HeroView.LockUnderPointer()
    return canStrike()
  end)
  self.attack, self.companion = self:Get("Attack", Button), HeroView.Companion
  self.dodgeMask, self.dodgeText = self:Get("Dodge/Mask", Image), self:Get("Dodge/Text", Text)
  self.locks = {}
  self:Listen(SkillBar.Changed, self.Refresh)
  self:Listen(Hero.LevelRaised, self.Refresh)
  self:Refresh()
end

function Skills:Refresh()
  for slot, name in ipairs(NAMES) do
    local skill = SkillBar.SkillOf(slot)
    self:Show(name, skill and not SkillBar.IsHidden(slot))
    if skill then
      Icons.Show(self:Get(name .. "/Icon", Image), skill.skillIcon)
      self:Lock(name, SkillBar.IsLocked(skill))
    end
  end
  self.rage = nil
end

-- Only at a change: a cool-down disables the button too.
function Skills:Lock(name, isLocked)
  if isLocked ~= (self.locks[name] or false) then
    self.locks[name] = isLocked
    self:Show(name .. "/Lock", isLocked)
    self:Get(name, Button).Interactable = not isLocked
    if not isLocked then
      self:Find(name .. "/CDEffect"):SetActive(true)
      self:Get(name .. "/CDEffect", SkillCDEffect):PlayCDEffect()
    end
  end
end

function Skills:OnFrame()
  if self.companion ~= HeroView.Companion then
    self.companion = HeroView.Companion
    self:Refresh()
    self:Get("Morph", SkillButtonItem):IntiSkillData()
  end
  if self.rage ~= Hero.rage then
    self:ShowRage()
  end
  self:ShowDodge()

  -- Nobody presses too late for a foe of auto-play's.
  if AutoPlay.isOn then
    self.foughtAt = -math.huge
  elseif CharacterView.IsAlive(HeroView.Target) then
    self.foe, self.foughtAt = HeroView.Target, Time.UnscaledNow
  end

  -- Any press stops the hero, so a held key waits until they stand.
  if self.hud.hasKeys and (Input.IsHeld(Key.J) or Input.IsHeld(Key.RightMouse)) and HeroView.IsIdle and HeroView.LockFoeAtHand() then
    self.attack:Click()
  end
end

-- The shade sinks as rage rises.
function Skills:ShowRage()
  local isReady, mask, glow = Hero.rage >= 1, self:Get("Morph/Icon/Veil", Image), self:Get("Morph/Frame/Glow", Image)
  self.rage, mask.FillAmount = Hero.rage, 1 - Hero.rage
  self:Get("Morph/Bord", Image).FillAmount = Hero.rage
  self:Get("Morph", Button).Interactable = isReady
  self:Show("Morph/Frame/Glow", isReady)
  self:Stop "pulse"
  if isReady then
    self:Start("pulse", Motion.Swing, PULSE_SECONDS, function(swing) glow.Alpha = 0.7 + 0.3 * swing end)
  end
end

function Skills:ShowDodge()
  local seconds = HeroView.SecondsUntilReady(SkillBar.DODGE)
  if seconds > 0 or self.isDodging then
    self.isDodging = seconds > 0
    self:Show("Dodge/Mask", self.isDodging)
    self:Get("Dodge", Button).Interactable = not self.isDodging
    self.dodgeMask.FillAmount = seconds * 1000 / SkillBar.SkillOf(SkillBar.DODGE).CD
    self.dodgeText.Value = seconds >= 1 and tostring(math.floor(seconds)) or seconds >= 0.1 and ("%.1f"):format(seconds) or ""
  end
end

return Skills
