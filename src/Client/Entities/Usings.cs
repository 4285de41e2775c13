global using LuaLayer.Attribute;
global using LuaLayer.Buff;
