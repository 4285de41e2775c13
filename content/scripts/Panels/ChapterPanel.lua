--- The name of a chapter and its verse, over the game. It closes by itself. Arguments: number.
local ChapterPanel = require("Ui/Panel").Define "Chapter"

ChapterPanel.isPassive = true

local DARKEN, TITLE, LINE, HOLD, FADE = 0.3, 0.3, 0.35, 2, 0.8

function ChapterPanel:OnOpen(arguments)
  self:SetText("NameWindow/Name", "chapter." .. arguments.number)
  self:SetText("VerseWindow/Verse", "chapter." .. arguments.number .. ".verse")
  self:Get(".", StoryEffectMono):PlayEffect(DARKEN, TITLE, LINE, HOLD, FADE, function() self:Close() end)
end

return ChapterPanel
