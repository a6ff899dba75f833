namespace Skeln;

/// <summary>Developer flags that the entrance may name in its "flag_debug" text. Nothing clears one.</summary>
public static class DebugFlag
{
    public delegate void InitCompleteEventHandler();

    public static event InitCompleteEventHandler? OnComplete;

    public static bool Debug => true;
    public static bool Dev { get; private set; }
    public static bool DlcLocal { get; private set; }

    public static void Initilize()
    {
        // The field that names the patches' version holds the flags, too.
        string flags = Entrance.GetEntranceInfo(EntranceKey.ConfigCodeDynamicVersion) ?? "";
        Dev |= flags.Contains("dev");
        DlcLocal |= flags.Contains("dlc_local");
        OnComplete?.Invoke();
    }
}
