// A namespace has the same name as this type.
global using AuthPlatform = Plorn.Login.Platform;

// Other namespaces, such as those of the logic engine and the protocol, also have types with these names.
global using Component = Platform.Component;
global using Content = Platform.Content;
global using HeroData = Game.Data.HeroData;
global using MapManager = Game.Map.MapManager;
global using Mesh = Platform.Mesh;
global using Path = System.IO.Path;
global using SceneObject = Platform.SceneObject;

// Importing the whole logic engine would make Action, Exception and Timer ambiguous.
global using AllocatedObject = GameEngine.AllocatedObject;

// Namespaces that are used throughout the client. Don't add those of the stages' fights (Dizi), the map's engine (Skeln.Map) or the logic
// engine: some of their types have the same names as others.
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
