--- Name and health of whom the hero has chosen, unless that is a boss: the compiled boss bar stands here then.
local Gauge = require "Ui/Gauge"
local Motion = require "Ui/Motion"
local Neighbours = require "Logic/Neighbours"
local Team = require "Logic/Team"
local Texts = require "Core/Texts"
local World = require "Logic/World"

local Target = require("Ui/Widget").Define "Target"

local LET_GO_METRES = 12

function Target:OnOpen()
  self.health, self.group, self.id = Gauge.New(self, "Health"), self:Get(".", Group), 0
  self:OnClick("Invite", self.Invite)
  self:Listen(Team.Changed, self.OfferCompany)
  self:Listen(Texts.Changed, self.ShowName)
end

function Target:ShowName()
  if self.id ~= 0 then
    self:SetText("Name", "hud.name_and_level", CharacterView.Name(self.id), CharacterView.Level(self.id))
  end
end

function Target:OfferCompany()
  local hero = Neighbours.Find(self.id)
  self:Show("Invite", hero and not World.IsCopy() and Team.CanInvite() and not Team.Find(hero.characterGUID))
end

function Target:Invite()
  local hero = Neighbours.Find(self.id)
  return hero and Team.Invite(hero.characterGUID, hero.characterName)
end

-- A skill runs to its target however far away that is, so one from whom the player walks away must not stay chosen.
function Target:LetGo(id)
  local metres = CharacterView.DistanceToHero(id)
  if HeroView.IsSteered and metres > LET_GO_METRES and id == self.followed and metres > self.metres then
    HeroView.LetTargetGo()
  end
  self.followed, self.metres = id, metres
end

function Target:OnFrame()
  self:LetGo(HeroView.Target)
  local id = HeroView.Target
  local isBoss = id ~= 0 and CharacterView.IsBoss(id)
  if isBoss or not CharacterView.IsAlive(id) then
    id = 0
  end
  if id ~= self.id then
    self:Choose(id, isBoss)
  end
  if id ~= 0 then
    self.health:Count(CharacterView.Health(id), CharacterView.MaxHealth(id))
  end
end

function Target:Choose(id, atOnce)
  if id ~= 0 then
    self.health:Forget()
  elseif not CharacterView.IsAlive(self.id) then
    self.health:Count(0, self.health.most)
  end
  self.id, self.group.Touchable = id, id ~= 0
  self:ShowName()
  if id ~= 0 then
    self:OfferCompany()
  end
  self:Start("fade", Motion.Fade, self.group, id ~= 0 and 1 or 0, atOnce and 0 or id ~= 0 and Motion.CLOSE or Motion.SCENE)
end

return Target
