--- The fallen hero's choice of where to rise. It costs nothing but the walk, and after a while it is made for them.
local Revival = require "Logic/Revival"
local Sound = require "Core/Sound"
local World = require "Logic/World"

local FallenPanel = require("Ui/Panel").Define "Fallen"
FallenPanel.isUnbidden = true

local SECONDS_TO_CHOOSE, SECONDS_IN_A_COPY = 30, 10
local SECONDS_BETWEEN_TRIES = 5

function FallenPanel:OnOpen(arguments)
  Sound.Play "Notice"
  self:SetText("Window/Cause", arguments.killer and "fallen.by" or "fallen.somehow", arguments.killer)
  self:OnClick("Window/Away", function() Revival.Request(Revival.AT_THE_SHRINE) end)
  self:OnClick("Window/Here", function() Revival.Request(Revival.ON_THE_SPOT) end)
  if World.IsCopy() then
    self:Show("Window/Here", false)
    local area = self:Get("Window/Away", UiRect)
    area.Offset = Vector2(0, area.Offset.y)
  end
  self:Start("count", self.CountDown, self)
end

function FallenPanel:CountDown()
  for left = World.IsCopy() and SECONDS_IN_A_COPY or SECONDS_TO_CHOOSE, 1, -1 do
    self:SetText("Window/Away/Note", "fallen.away.note", left)
    Routine.WaitUnscaled(1)
  end

  -- A request can be lost with the link.
  while not self.closed do
    Revival.Request(Revival.AT_THE_SHRINE)
    Routine.WaitUnscaled(SECONDS_BETWEEN_TRIES)
  end
end

function FallenPanel:OnEnter()
  self:Get(World.IsCopy() and "Window/Away" or "Window/Here", Button):Click()
end

return FallenPanel
