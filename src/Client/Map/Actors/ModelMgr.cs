using System.Diagnostics.CodeAnalysis;
using System.Xml.Linq;

namespace Skeln;

public enum ModelQuality { High = 1, Low = 2 }

/// <summary>A model's resources, scale, timing and sounds in a fight.</summary>
public sealed class ModelConfigInfo
{
    public required string ID { get; init; }
    public required string Name { get; init; }
    public required string ResLow { get; init; }
    public required string ResHigh { get; init; }

    /// <summary>Name of the model to show; by default its own.</summary>
    public required string DisplayModel { get; init; }

    public required float BattleScale { get; init; }
    public required float IntroScale { get; init; }

    /// <summary>The unmodified "mbs" attribute.</summary>
    public required float InverseMBS { get; init; }

    /// <summary>Time of each phase of an attack.</summary>
    public required IReadOnlyDictionary<string, float> HitTimes { get; init; }

    /// <summary>The sound of each action.</summary>
    public required IReadOnlyDictionary<string, string> ActionSounds { get; init; }

    /// <summary>Act sets for ranged and melee attacks.</summary>
    public required IReadOnlyDictionary<string, string> AtkSet { get; init; }

    public string GetModelResName(ModelQuality quality) => quality switch
    {
        ModelQuality.High => ResHigh,
        ModelQuality.Low => ResLow,
        _ => "",
    };
}

/// <summary>The models for fights. Unknown ids get the name and resources of a default model.</summary>
public static class ModelMgr
{
    const string ConfigPath = "Assets/Res/Combat/Data/model_config.xml";

    static readonly string[] hitTimeNames =
    [
        "atk_remote", "atk_close", "cast_ready", "cast_hit", "cast_recover",
        "camera_delay", "cast_hit_back", "cast_hit_after", "cast_hit_s1_after", "cast_hit_s2_after",
    ];

    static readonly string[] attackSetNames = ["remote_set", "close_set"];

    static Dictionary<string, ModelConfigInfo> models = [];
    static string defaultModelId = "";

    /// <summary>Used for unknown ids. Doesn't change when only the file is reloaded.</summary>
    public static ModelConfigInfo? DefaultMci { get; set; }

    public static void Init()
    {
        ReloadModelConfig();
        DefaultMci = models.GetValueOrDefault(defaultModelId, DefaultMci!);
    }

    /// <summary>Throws an exception if the file is missing or invalid, and keeps the old data in that case.</summary>
    public static void ReloadModelConfig()
    {
        using var stream = ResourceMgr.LoadTextStream(ConfigPath) ?? throw new FileNotFoundException(ConfigPath);
        var root = XDocument.Load(stream).Root!;
        string defaultId = (string?)root.Attribute("default") ?? throw new InvalidDataException($"{ConfigPath} defines no default model.");
        models = root.Elements("model").Select(ParseSingleModelNode).ToDictionary(model => model.ID);
        defaultModelId = defaultId;
        ResourceMgr.UnloadText(ConfigPath);
    }

    public static bool Contains(string id) => models.ContainsKey(id);

    public static bool GetMci(string id, [NotNullWhen(true)] out ModelConfigInfo? model) => models.TryGetValue(id, out model);

    public static string GetModelName(string id) => ModelOrDefault(id)?.Name ?? "";

    public static string GetModelResName(string id, ModelQuality quality) => ModelOrDefault(id)?.GetModelResName(quality) ?? "";

    /// <summary>Returns 0 if the model or phase is unknown.</summary>
    public static float GetHitTime(string id, string hit) => models.GetValueOrDefault(id)?.HitTimes.GetValueOrDefault(hit) ?? 0;

    public static string? GetAttackSet(string id, string attack) => models.GetValueOrDefault(id)?.AtkSet.GetValueOrDefault(attack);

    public static string GetActionSoundName(string id, string action) =>
        models.GetValueOrDefault(id)?.ActionSounds.GetValueOrDefault(action) ?? "";

    public static string[] GetAllModelIDs() => [.. models.Keys];

    static ModelConfigInfo? ModelOrDefault(string id) => models.GetValueOrDefault(id) ?? DefaultMci;

    static ModelConfigInfo ParseSingleModelNode(XElement model)
    {
        string id = Text(model, "id");
        string name = Text(model, "name");
        var hit = Part("hit_time");
        var scale = Part("scale");
        var res = Part("res");

        return new()
        {
            ID = id,
            Name = name,
            DisplayModel = Text(model, "display_model", name),
            InverseMBS = Number(model, "mbs", 1),
            ResLow = Text(res, "low", name),
            ResHigh = Text(res, "high", name),
            BattleScale = Number(scale, "battle_scale", 1),
            IntroScale = Number(scale, "intro_scale", 1),
            HitTimes = hitTimeNames.ToDictionary(key => key, key => Number(hit, key, 0)),
            ActionSounds = model.Elements("action_sound").Elements()
                .ToDictionary(action => action.Name.LocalName, action => Text(action, "sound_name")),
            AtkSet = model.Elements("atk_set").Attributes()
                .Where(set => attackSetNames.Contains(set.Name.LocalName) && set.Value != "")
                .ToDictionary(set => set.Name.LocalName, set => set.Value),
        };

        XElement Part(string part) => model.Element(part) ?? throw new InvalidDataException($"The model \"{id}\" has no <{part}>.");
    }

    static string Text(XElement element, string attribute, string ifMissing = "") => (string?)element.Attribute(attribute) ?? ifMissing;

    static float Number(XElement element, string attribute, float ifMissing) => (float?)element.Attribute(attribute) ?? ifMissing;
}
