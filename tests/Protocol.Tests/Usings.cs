global using cspb;
global using ProtoBuf;
