--- A sentence and one or two buttons. Its arguments, all texts being keys of the locales:
---   text, values         the sentence, and what fills its gaps
---   title                "dialog.title" unless given
---   confirm, confirmed   the main button, and what it does; Enter presses it unless isGrave is set
---   cancel, cancelled    the other button (false for none), and what it does; Escape presses it
---   isUnbidden           somebody else has put the question
---   isLast               nothing but the way that it shows is left, and no other panel opens over it
local Sound = require "Core/Sound"

local DialogPanel = require("Ui/Panel").Define "Dialog"

local SHORTEST_PAGE, PAGE_MARGINS = 104, 56

function DialogPanel:OnOpen(dialog)
  Sound.Play "Notice"
  self.dialog = dialog
  self:SetText("Window/Title/Caption", dialog.title or "dialog.title")
  self:SetText("Window/Page/Text", dialog.text, unpack(dialog.values or {}))
  self:FitToText()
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

--- A longer text than the template has room for is set smaller.
function DialogPanel:FitToText()
  local page, window = self:Get("Window/Page", UiRect), self:Get("Window", UiRect)
  local needed = math.max(SHORTEST_PAGE, self:Get("Window/Page/Text", Text).Extent.y + PAGE_MARGINS)
  local spare = Vector2(0, math.floor(math.max(0, page.Size.y - needed) / 2) * 2)
  page.Size, window.Size = page.Size - spare, window.Size - spare
end

function DialogPanel:Answer(action)
  self:Close()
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
