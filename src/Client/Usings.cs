// The logic engine, the protocol, the map and the level game have types of these names too.
global using AuthPlatform = Plorn.Login.Platform;
global using Component = Platform.Component;
global using Content = Platform.Content;
global using HeroData = Game.Data.HeroData;
global using MapManager = Game.Map.MapManager;
global using Mesh = Platform.Mesh;
global using NavAgent = Platform.NavAgent;
global using Path = System.IO.Path;
global using SceneObject = Platform.SceneObject;

// The logic engine as a whole would hide Action, Exception and Timer of the class library.
global using AllocatedObject = GameEngine.AllocatedObject;

// What most of the client speaks of. A file that needs a rarer namespace names it itself.
global using Common;
global using cspb;
global using ProtoBuf;
global using Skeln;
global using THelper;
global using Cfg.Cm;
global using Cfg.G;
global using Cfg.H;
global using Game.Config;
global using Skeln.Localization;
global using Config;
global using Logic;
global using Render;
global using DeepUI;
global using Public;
global using Skeln.UI;
global using UI;
global using Script.Logo;

// The keys of the main tabs, which windows name in their attributes.
global using static UI.MainMenuConst;
