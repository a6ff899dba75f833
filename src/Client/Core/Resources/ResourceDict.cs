/// <summary>Paths of folders and assets. Many others are defined where they are used.</summary>
public static class ResourceDict
{
    public const string G4Res = "Assets/q5/Res";
    public const string UI_ATLAS = "Assets/q5/Res/UI/Atlas";
    public const string UI_TEXTURE = "Assets/q5/Res/UI/Texture";
    public const string Q5R8_UI_ATLAS = "Assets/q5/Q5R7/Res/UI/Atlas";
    public const string Q5R8_Materials = "Assets/q5/Q5R7/Res/Effects/Materials";
    public const string DIZI_UI_ATLAS = "Assets/q5/Q5Dizi/ResourceRoot/UI/Atlas";
    public const string DiziUITexturePath = "Assets/q5/Q5Dizi/ResourceRoot/UI/AtlasTexture/";
    public const string G4InformationCenterPath = "Assets/q5/Res/UI/Template/InformationCenter/";
    public const string mailassetspath = "Assets/q5/Res/UI/Template/Mail/";
    public const string ProxyDirectory = "Assets/q5/Res/Proxy/";
    public const string Audio = "Assets/q5/Res/Audio";

    public const string Map = "Assets/q5/Res/Map";
    public const string EntityLod = "Assets/q5/Res/Map/EntityLod";
    public const string TroopAsset = "Assets/q5/Res/Map/Troop";
    public const string MarchLine = TroopAsset + "/MarchLine";
    public const string troopG4RootPath = TroopAsset + "/";
    public const string formationRootPath = troopG4RootPath + "Formation/";

    public const string EffectPath = "Assets/q5/Res/Effect/template/";
    public const string Q5EffectPath = "Assets/q5/Effects/Templates/";
    public const string ui3DEffectRoot = "Assets/q5/Res/Effect/Template/UI3DEffectRoot.template";
    public const string ActAssetFilter = "Assets/Res/Combat/Data/ActFilter.asset";
    public const string TrackAssetList = "Assets/Res/Track/track_assets.asset";

    public const string ConfigPath = "Assets/Res/config/";
    public const string proto_folder = "Assets/Res/Protobuf/";
    public const string proto_msgid = "msgid.def";
    public static readonly List<string> protos = ["ack.proto", "def.proto", "login.proto", "req.proto", "struct.proto", "ntf.proto"];

    public static string UIWndG4(string name) => $"Assets/q5/Res/UI/Template/{name}.template";
    public static string UIWndQ5R8(string name) => $"Assets/q5/Q5R7/Res/UI/Panel/{name}.template";
    public static string UIWndQ5Dizi(string name) => $"Assets/q5/Q5Dizi/ResourceRoot/UI/Template/{name}.template";
    public static string MailAssets(string name) => $"{mailassetspath}{name}.template";
    public static string TroopFormation(string name) => $"{formationRootPath}{name}.asset";
    public static string Effect(string name) => $"{EffectPath}{name}.template";

    public static string GetProxyAssetPath(ProxyAssetType type, int displayKey, string folder = "") =>
        GetProxyAssetPath(type, $"{displayKey}", folder);

    public static string GetProxyAssetPath(ProxyAssetType type, string displayKey, string folder = "")
    {
        string subfolder = folder == "" ? "" : folder + "/";
        return $"{ProxyDirectory}{FolderOf(type)}/{subfolder}{displayKey}.template";
    }

    static string FolderOf(ProxyAssetType type) => type switch
    {
        ProxyAssetType.Mask => "IconMask",
        ProxyAssetType.IconBkg => "IconDi",
        _ => $"{type}",
    };
}
