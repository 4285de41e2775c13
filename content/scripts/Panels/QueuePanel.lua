--- The player's place in the queue of a full server.
local Session = require "Logic/Session"
local Sound = require "Core/Sound"

local QueuePanel = require("Ui/Panel").Define "Queue"

function QueuePanel:OnOpen(arguments)
  Sound.Play "Notice"
  self:ShowPlace(arguments.place)
  self:Listen(Session.Queued, self.ShowPlace)
  self:OnClick("Window/Leave", self.OnEscape)
end

function QueuePanel:ShowPlace(place)
  self:SetPlainText("Window/Place", place)
end

function QueuePanel:OnEscape()
  Session.Drop()
  self:Close()
end

return QueuePanel
