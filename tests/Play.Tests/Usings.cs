global using System.Runtime.CompilerServices;
global using Cfg;
global using Cfg.G;
global using Cfg.H;
global using Common;
global using Config;
global using cspb;
global using DeepUI;
global using Game.Data;
global using GameState;
global using Guide;
global using LocalServer;
global using Logic;
global using Public;
global using Render;
global using Script.Logo;
global using Skeln;
global using Skeln.Localization;
global using Skeln.UI;
global using UI;
global using UI.Utils;

// The client, the server and the messages also have types with these names.
global using Component = Platform.Component;
global using Content = Platform.Content;
global using HeroData = cspb.HeroData;
global using Path = System.IO.Path;
