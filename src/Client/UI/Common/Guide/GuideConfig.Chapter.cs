using System.Text.Json;

namespace Guide;

public static partial class GuideConfig
{
    public static string LOCAL_SAVE_KEY_PREFIX => $"Guide_{LPlayer.I.PlayerID}_";
    public static string LOCAL_SAVE_KEY_LEVEL_TRIGGER_KEY => LOCAL_SAVE_KEY_PREFIX + "LEVEL_TRIGGER";
    public static string LOCAL_SAVE_KEY_NORMAL_TRIGGER_KEY => LOCAL_SAVE_KEY_PREFIX + "NOMAL_TRIGGER";

    public static Dictionary<string, int> LevelTriggerLocalDic { get; set; } = [];
    public static Dictionary<int, int> NormalTriggerLocalDic { get; set; } = [];

    /// <summary>The steps of the first-time chapter, from <see cref="Init"/> to <see cref="Deinit"/>.</summary>
    public static List<GuideBase_Q5> OriginalGuideList { get; } = [];

    /// <summary>Builds the chapter, and registers counters for the other open rows whose triggers are counted.</summary>
    public static void Init()
    {
        InitDics();
        OriginalGuideList.Clear();
        foreach (var row in TableSet.Current.All<CR8Guide>().Where(row => row.IsOpen == 1).OrderBy(row => row.Id))
        {
            if (row.TriggerType != (int)TriggerGuideEnum.FromStart)
                InitTriggerGuide(row);
            else if (GuideHelper.GenGuideAction(row) is { } step)
                OriginalGuideList.Add(step);
        }
    }

    public static void Deinit()
    {
        OriginalGuideList.Clear();
        CancelWaitingGuide();
    }

    public static void InitDics()
    {
        LevelTriggerLocalDic = ReadCounts<string, int>(LOCAL_SAVE_KEY_LEVEL_TRIGGER_KEY);
        NormalTriggerLocalDic = ReadCounts<int, int>(LOCAL_SAVE_KEY_NORMAL_TRIGGER_KEY);
    }

    public static void InitTriggerGuide(CR8Guide row)
    {
        if (row.TriggerType == (int)TriggerGuideEnum.ComposeFull)
            NormalTriggerLocalDic.TryAdd(row.TriggerType, 0);
        if (row.TriggerType == (int)TriggerGuideEnum.AtLevel)
            LevelTriggerLocalDic.TryAdd(row.TriggerParam, 0);
        KeyStore.Set(LOCAL_SAVE_KEY_LEVEL_TRIGGER_KEY, JsonSerializer.Serialize(LevelTriggerLocalDic));
        KeyStore.Set(LOCAL_SAVE_KEY_NORMAL_TRIGGER_KEY, JsonSerializer.Serialize(NormalTriggerLocalDic));
    }

    /// <summary>Returns the counts stored under a key; empty if there are none or they can't be read.</summary>
    /// <param name="owner">Names the owner of the counts in the log.</param>
    internal static Dictionary<TKey, TCount> ReadCounts<TKey, TCount>(string key, string? owner = null) where TKey : notnull
    {
        string stored = KeyStore.GetString(key);
        if (stored == "") return [];

        try
        {
            return JsonSerializer.Deserialize<Dictionary<TKey, TCount>>(stored) ?? [];
        }
        catch (JsonException)
        {
            D.Warning($"The counts of {owner ?? key} can't be read, and are reset.");
            return [];
        }
    }
}
