global using Cfg.G;
global using Common;
global using DeepUI;
global using Logic;
global using Skeln;
global using Skeln.Localization;
global using Skeln.UI;
global using UI;
