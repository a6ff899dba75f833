namespace Skeln;

/// <summary>Developer flags from the "flag_debug" field of the entrance service. Once set, they are never cleared.</summary>
public static class DebugFlag
{
    public delegate void InitCompleteEventHandler();

    public static event InitCompleteEventHandler? OnComplete;

    public static bool Debug => true;
    public static bool Dev { get; private set; }
    public static bool DlcLocal { get; private set; }

    public static void Initilize()
    {
        // The field for the patch version also contains the flags.
        string flags = Entrance.GetEntranceInfo(EntranceKey.ConfigCodeDynamicVersion) ?? "";
        Dev |= flags.Contains("dev");
        DlcLocal |= flags.Contains("dlc_local");
        OnComplete?.Invoke();
    }
}
