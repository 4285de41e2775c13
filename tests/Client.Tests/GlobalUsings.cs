global using Client.Flow;
global using Client.Framework;
global using Framwork.Patterns;
global using LuaLayer;
