--- The list of servers, and a field for the address of another.
local Servers = require "Logic/Servers"
local Sound = require "Core/Sound"

local ServerPanel = require("Ui/Panel").Define "Server"

local ROW_STEP = 64

function ServerPanel:OnOpen()
  Sound.Play "Open"
  local servers = Servers.All()
  for place, server in ipairs(servers) do
    self:AddRow(place, server)
  end
  local window = self:Get("Window", UiRect)
  window.Size = window.Size + Vector2(0, (#servers - 1) * ROW_STEP)

  self.address = self:Get("Window/Address", InputField)
  self:On(self.address.Submitted, self.UseAddress)
  self:On(self.address.Changed, function() self:ShowProblem(false) end)
  self:OnClick("Window/Use", self.UseAddress)
  self:OnClick("Window/Close", self.OnEscape)
end

function ServerPanel:FirstField()
  return self.address
end

function ServerPanel:AddRow(place, server)
  local path = self:Copy("Window/Row", place)
  local area = self:Get(path, UiRect)
  area.Offset = area.Offset + Vector2(0, (place - 1) * ROW_STEP)
  self:Get(path, Button).IsChosen = Servers.AddressOf(server) == Servers.AddressOf(Servers.Chosen())
  self:SetText(path .. "/Label", server.isOwn and "server.own.name" or server.name)
  self:SetPlainText(path .. "/Address", Servers.AddressOf(server))
  self:OnClick(path, self.Choose, server)
end

function ServerPanel:UseAddress()
  local server = Servers.Parse(self.address.Value)
  if server then
    return self:Choose(server)
  end
  Sound.Play "Error"
  self:ShowProblem(true)
  self:Blame(self.address)
end

function ServerPanel:ShowProblem(shown)
  self:Show("Window/Note", not shown)
  self:Show("Window/Problem", shown)
end

function ServerPanel:Choose(server)
  Servers.Choose(server)
  self:Close()
end

function ServerPanel:OnEscape()
  Sound.Play "Close"
  self:Close()
end

return ServerPanel
