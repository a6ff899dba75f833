// Other namespaces, such as those of the logic engine and the protocol, also have types with these names.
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

// Namespaces that are used throughout the client. Those of the map, the two types of fights and the logic engine must be imported by each
// file. If a class exists both in a stage's fight and in the rest of the game, this also shows which one is meant.
global using Cfg;
global using Cfg.Cm;
global using Cfg.G;
global using Cfg.H;
global using Common;
global using Config;
global using cspb;
global using DeepUI;
global using Game.Config;
global using Game.Data;
global using Game.Map.MapLand;
global using Game.Utils;
global using GameState;
global using Guide;
global using Logic;
global using Plorn;
global using Plorn.Chat;
global using Plorn.Utils;
global using ProtoBuf;
global using Public;
global using Q5;
global using q5;
global using Render;
global using Script.Logo;
global using Script.Utils;
global using Skeln;
global using Skeln.Localization;
global using Skeln.UI;
global using THelper;
global using UI;
global using UI.Utils;
global using UIComponent;

// The keys of the main tabs, which windows name in their attributes.
global using static UI.MainMenuConst;
