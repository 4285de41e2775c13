--- A sentence and one or two buttons. Its arguments, all texts being keys of the locales:
---   text, values         the sentence, and what fills its gaps
---   title                "dialog.title" unless given
---   confirm, confirmed   the main button, and what it does; Enter presses it unless isGrave is set
---   cancel, cancelled    the other button (false for none), and what it does; Escape presses it
local Panels = require "Ui/Panels"
local Sound = require "Core/Sound"

local DialogPanel = require("Ui/Panel").Define "Dialog"

function DialogPanel:OnOpen(dialog)
  Sound.Play "Notice"
  self.dialog = dialog
  self:SetText("Window/Title/Caption", dialog.title or "dialog.title")
  self:SetText("Window/Page/Text", dialog.text, unpack(dialog.values or {}))
  self:SetText("Window/Confirm/Label", dialog.confirm or "dialog.ok")
  self:OnClick("Window/Confirm", self.Answer, dialog.confirmed)
  self:Show("Window/Cancel", dialog.cancel ~= false)
  if dialog.cancel == false then
    local area = self:Get("Window/Confirm", UiRect)
    area.Offset = Vector2(0, area.Offset.y)
  else
    self:SetText("Window/Cancel/Label", dialog.cancel or "dialog.cancel")
    self:OnClick("Window/Cancel", self.Answer, dialog.cancelled)
  end
end

function DialogPanel:Answer(action)
  Panels.Close "Dialog"
  if action then
    action()
  end
end

function DialogPanel:OnEnter()
  if not self.dialog.isGrave then
    self:Get("Window/Confirm", Button):Click()
  end
end

function DialogPanel:OnEscape()
  self:Get(self.dialog.cancel == false and "Window/Confirm" or "Window/Cancel", Button):Click()
end

return DialogPanel
