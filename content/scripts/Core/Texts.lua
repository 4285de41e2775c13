--- Every text that the player reads, by its key in content/locales.
local json = require "cjson"
local Signal = require "Core/Signal"

local Texts = { Changed = Signal.New() }
local LOCALES = { Chinese = "zh_CN", ChineseTraditional = "zh_TW", English = "en_US" }
local LETTERING = { Chinese = "zh", ChineseTraditional = "tw", English = "en" }
local loaded = {}

--- Loads all languages, so that a change of language needs no waiting.
function Texts.Load(done)
  local missing = 0
  for language, locale in pairs(LOCALES) do
    missing = missing + 1
    LuaHelper.GetResManager():LoadLocales(locale, function(_, text)
      loaded[language] = json.decode(text)
      missing = missing - 1
      if missing == 0 then
        done()
      end
    end)
  end
end

function Texts.Language()
  return AppConst.CurLanguage
end

--- The end of the names of pictures that show words in the current language.
function Texts.Lettering()
  return LETTERING[Texts.Language()]
end

function Texts.SetLanguage(language)
  SettingsManager.Instance:SaveLanguage(language)
  MetaDataManager.Instance:InitLanguageData(true)
  Texts.Changed:Raise()
end

--- "{0}", "{1}" ... stand for the arguments. A text without a translation is its own key.
function Texts.Get(key, ...)
  local arguments = { ... }
  local text = (loaded[Texts.Language()] or loaded.Chinese)[key] or key
  return (text:gsub("{(%d)}", function(place)
    return tostring(arguments[place + 1])
  end))
end

--- A whole number as it is read: "1,560".
function Texts.Number(number)
  return (("%.0f"):format(number):reverse():gsub("%d%d%d", "%0,"):gsub(",$", ""):reverse())
end

function Texts.Has(key)
  return loaded.Chinese[key] ~= nil
end

--- The key of a text that compiled code has translated, so that it can follow a change of language.
function Texts.KeyOf(text)
  for _, locale in pairs(loaded) do
    for key, translation in pairs(locale) do
      if translation == text then
        return key
      end
    end
  end
  return text
end

return Texts
