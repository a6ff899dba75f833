using System.Text;

namespace Skeln.Map;

/// <summary>A type of layer that the game adds to the engine's own.</summary>
public sealed record MapPluginLayerInfo
{
    /// <summary>The assembly that holds the classes; empty for the game itself.</summary>
    public string assemblyName { get; init; } = "";

    public string namespaceName { get; init; } = "";

    /// <summary>Also used as the name of the layer in maps.</summary>
    public string layerClassName { get; init; } = "";

    /// <summary>The class that controls the layer from the game.</summary>
    public string proxyLayerClassName { get; init; } = "";

    public string layerTitle { get; init; } = "";
    public string layerTooltip { get; init; } = "";
    public string editorSaveFileName { get; init; } = "";
    public string runtimeSaveFileName { get; init; } = "";
}

/// <summary>The types of layers that maps can have in addition to the engine's own. They are listed in a file.</summary>
public static class MapPlugin
{
    static readonly List<MapPluginLayerInfo> layerInfos = [];

    public static IReadOnlyList<MapPluginLayerInfo> pluginLayerInfos => layerInfos;

    /// <summary>Replaces the list. It is empty if there is no file.</summary>
    /// <exception cref="FormatException">The file is damaged.</exception>
    public static void LoadPluginList(string jsonFilePath)
    {
        layerInfos.Clear();
        if (string.IsNullOrEmpty(jsonFilePath) || MapModuleResourceMgr.ReadOnce(jsonFilePath) is not { } file) return;
        if (!JsonHelper.ParseObject(file).TryGetValue("layers", out object? layers)) return;
        if (layers is not List<object?> list)
            throw new FormatException($"{jsonFilePath}: \"layers\" isn't a list.");

        foreach (object? layer in list)
        {
            if (layer is not Dictionary<string, object?> json)
                throw new FormatException($"{jsonFilePath}: a layer isn't an object.");

            RegisterPluginLayerInfo(Read(json));
        }
    }

    /// <param name="jsonFilePath">A path on disk, not in the game's content.</param>
    public static void SavePluginList(string jsonFilePath)
    {
        List<object?> layers = [.. layerInfos.Select(Write)];
        string text = MiniJSON.Serialize(new Dictionary<string, object?> { ["layers"] = layers });
        File.WriteAllText(jsonFilePath, text, new UTF8Encoding(encoderShouldEmitUTF8Identifier: false));
    }

    public static void RegisterPluginLayerInfo(MapPluginLayerInfo info)
    {
        if (IsPluginLayer(info.layerClassName))
            Log.Error(info.layerClassName + " has already been registered!");
        else
            layerInfos.Add(info);
    }

    public static void UnregisterPluginLayerInfo(MapPluginLayerInfo info) => layerInfos.RemoveAll(other => ReferenceEquals(other, info));

    public static MapPluginLayerInfo? GetPluginLayerInfo(string layerName) => layerInfos.Find(info => info.layerClassName == layerName);

    public static bool IsPluginLayer(string layerName) => GetPluginLayerInfo(layerName) != null;

    /// <summary>Creates a layer without loading it or adding it to a map. Returns null if the name or its class is unknown.</summary>
    public static MapPluginLayerBase? CreatePluginLayer(string layerName)
    {
        var info = GetPluginLayerInfo(layerName);
        if (FindClass(info, layerName) is not { IsAbstract: false } type || !type.IsSubclassOf(typeof(MapPluginLayerBase)))
            return null;

        var layer = (MapPluginLayerBase)Activator.CreateInstance(type)!;
        layer.pluginLayerInfo = info;
        return layer;
    }

    public static Type? GetPluginLayerLogicType(string layerName) => FindClass(GetPluginLayerInfo(layerName), layerName + "Logic");

    public static Type? GetPluginLayerSettingWindowType(string layerName) =>
        FindClass(GetPluginLayerInfo(layerName), layerName + "SettingWindow");

    public static Type? GetPluginProxyLayerType(string layerName) =>
        GetPluginLayerInfo(layerName) is { } info ? FindClass(info, info.proxyLayerClassName) : null;

    /// <summary>Returns a message about the first name that another type of layer already uses, or "" if all are free.</summary>
    public static string CheckDuplication(MapPluginLayerInfo layerInfo)
    {
        foreach (var other in layerInfos)
        {
            if (ReferenceEquals(other, layerInfo)) continue;
            if (other.layerClassName == layerInfo.layerClassName)
                return "duplicated class name " + other.layerClassName;
            if (other.proxyLayerClassName == layerInfo.proxyLayerClassName)
                return "duplicated proxy class name " + other.proxyLayerClassName;
            if (other.editorSaveFileName == layerInfo.editorSaveFileName)
                return "duplicated editor save file name " + other.editorSaveFileName;
            if (other.runtimeSaveFileName == layerInfo.runtimeSaveFileName)
                return "duplicated runtime save file name " + other.runtimeSaveFileName;
        }

        return "";
    }

    static Type? FindClass(MapPluginLayerInfo? info, string className)
    {
        if (info == null || className == "") return null;

        var assembly = info.assemblyName == ""
            ? typeof(MapPlugin).Assembly
            : Array.Find(AppDomain.CurrentDomain.GetAssemblies(), loaded => loaded.GetName().Name == info.assemblyName);
        return assembly?.GetType(info.namespaceName == "" ? className : $"{info.namespaceName}.{className}");
    }

    static MapPluginLayerInfo Read(Dictionary<string, object?> json)
    {
        return new()
        {
            namespaceName = Text("namespace"),
            assemblyName = Text("assembly"),
            layerClassName = Text("name"),
            proxyLayerClassName = Text("proxy name"),
            layerTitle = Text("title"),
            layerTooltip = Text("tooltip"),
            editorSaveFileName = Text("editor save file name"),
            runtimeSaveFileName = Text("runtime save file name"),
        };

        string Text(string key) => JsonHelper.ReadString(json, key, "") ?? "";
    }

    static Dictionary<string, object?> Write(MapPluginLayerInfo info) => new()
    {
        ["namespace"] = info.namespaceName,
        ["assembly"] = info.assemblyName,
        ["name"] = info.layerClassName,
        ["proxy name"] = info.proxyLayerClassName,
        ["title"] = info.layerTitle,
        ["tooltip"] = info.layerTooltip,
        ["editor save file name"] = info.editorSaveFileName,
        ["runtime save file name"] = info.runtimeSaveFileName,
    };
}
