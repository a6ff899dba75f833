global using Cfg.G;
global using Cfg.H;
global using cspb;
global using ProtoBuf;
global using Path = System.IO.Path;
