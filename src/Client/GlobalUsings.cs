global using Client.Ai;
global using Client.Combat;
global using Client.Entities;
global using Client.Flow;
global using Client.Framework;
global using Client.Monsters;
global using Client.Net;
global using Client.Platform;
global using Client.Players;
global using Client.Presentation;
global using Client.Resources;
global using Client.Ui;
global using Client.World;

// Scripts, stored files or peers know some classes by their full names. Their namespaces stay, and aren't their folders':
global using Framwork.Patterns; // Framework/Patterns
global using LuaLayer; // some classes of every subsystem but Ai, Combat, Monsters and Players
global using LuaLayer.Attribute; // Entities/Attributes
global using LuaLayer.Buff; // Combat/Buffs
global using SimpleNetwork; // Net/Sockets

// Few need these, and name them themselves: Net.Message (Net), VaskFramework.Weather (World/Weather),
// VezuzaDadeDodido.Decrypt (Resources/Ciphers) and VezuzaDadeDodido.Socket (Resources/Packing).
