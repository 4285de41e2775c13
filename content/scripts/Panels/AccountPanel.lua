--- The title and the login form. An unknown account is made at its first login.
local Exit = require "Logic/Exit"
local Motion = require "Ui/Motion"
local Panels = require "Ui/Panels"
local Prompts = require "Ui/Prompts"
local Servers = require "Logic/Servers"
local Session = require "Logic/Session"
local Settings = require "Logic/Settings"
local Sound = require "Core/Sound"

local AccountPanel = require("Ui/Panel").Define "Account"

local LAST_ACCOUNT, REMEMBER = "LastAccount", "RememberAccount"
local NEXT_LANGUAGE = { English = "Chinese", Chinese = "ChineseTraditional", ChineseTraditional = "English" }
local FLOAT_POINTS, FLOAT_SECONDS = 4, 6
local FIELD_AT_FAULT = {
  ["problem.InvalidAccountName"] = "account",
  ["problem.InvalidPassword"] = "password",
  ["problem.WrongPassword"] = "password",
}

-- The title rides on its own waves.
local function float(logo)
  local rest = logo.Offset
  Motion.Swing(FLOAT_SECONDS, function(swing)
    logo.Offset = Vector2(rest.x, rest.y + FLOAT_POINTS * swing)
  end)
end

function AccountPanel:OnOpen(arguments)
  self.account, self.password = self:Get("Window/Account", InputField), self:Get("Window/Password", InputField)
  self.remember = self:Get("Window/Remember", Toggle)
  self.remember.IsOn = Preferences.GetInt(REMEMBER, 1) == 1
  self.account.Value = Preferences.GetText(LAST_ACCOUNT)
  for _, field in ipairs { self.account, self.password } do
    self:On(field.Submitted, self.OnEnter)
    self:On(field.Changed, function() self:ShowProblem() end)
  end
  self:On(self.remember.Changed, self.SetRemembering)

  self:OnClick("Window/Enter", self.LogIn)
  self:OnClick("Window/Server", function() Panels.Open "Server" end)
  self:OnClick("Settings", function() Panels.Open "Settings" end)
  self:OnClick("Language", self.SwitchLanguage)
  self:Listen(Servers.Changed, self.ShowServer)
  self:Listen(Session.Failed, self.ShowProblem)
  self:Listen(Session.Admitted, self.RememberAccount)
  self:Listen(Settings.Changed, self.OfferLanguage)

  self:SetText("Version", "login.version", AppConst.AppVersion)
  self:Start("float", float, self:Get("Logo", UiRect))
  self:ShowServer()
  self:OfferLanguage()
  if arguments.opened then
    arguments.opened()
  end
end

function AccountPanel:FirstField()
  return self.account.Value == "" and self.account or self.password
end

function AccountPanel:OnEnter()
  if self.account.HasFocus and self.account.Value ~= "" and self.password.Value == "" then
    self.password:TakeFocus()
  else
    self:LogIn()
  end
end

function AccountPanel:OnEscape()
  Exit.Ask()
end

function AccountPanel:LogIn()
  local account = self.account.Value:match "^%s*(.-)%s*$"
  if account == "" then
    self:ShowProblem "problem.InvalidAccountName"
  elseif self.password.Value == "" then
    self:ShowProblem "problem.InvalidPassword"
  else
    self:ShowProblem()
    Prompts.Wait "wait.login"
    Session.LogIn(Servers.Chosen(), account, self.password.Value)
  end
end

--- Without a problem the note for newcomers stands in its place.
function AccountPanel:ShowProblem(problem)
  self.account.IsWrong, self.password.IsWrong = false, false
  self:Show("Window/Note", not problem)
  self:Show("Window/Problem", problem)
  if not problem then
    return
  end
  self:SetText("Window/Problem", problem)
  Sound.Play "Error"
  if FIELD_AT_FAULT[problem] then
    self:Blame(self[FIELD_AT_FAULT[problem]])
  end
end

function AccountPanel:ShowServer()
  local server = Servers.Chosen()
  self:SetText("Window/Server/Label", server.name, Servers.AddressOf(server))
  self:ShowProblem()
end

function AccountPanel:SetRemembering(on)
  Preferences.SetInt(REMEMBER, on and 1 or 0)
  if not on then
    Preferences.Remove(LAST_ACCOUNT)
  end
end

function AccountPanel:RememberAccount()
  if self.remember.IsOn then
    Preferences.SetText(LAST_ACCOUNT, Session.Account())
  end
end

function AccountPanel:OfferLanguage()
  self:SetText("Language/Label", "settings.language." .. NEXT_LANGUAGE[Settings.Get "Language"])
end

function AccountPanel:SwitchLanguage()
  Settings.Set("Language", NEXT_LANGUAGE[Settings.Get "Language"])
  self:FirstField():TakeFocus()
end

return AccountPanel
