namespace Skeln;

/// <summary>Build options of the modules for external services.</summary>
public sealed class SDKSettings : DataAsset
{
    const string SettingsAsset = "Framework/SDKConfig/Resources/SDKSettings.asset";

    static SDKSettings? instance;
    static Action? onChangeCallbacks;
    static bool isNotifying;

    public bool mApplyMacroAfterChange;
    public List<SDKMacroSettingNode> mMacroNodeList = [];

    /// <summary>The shipped settings, loaded on first use. Null if there are none and <see cref="Instance"/> wasn't used.</summary>
    public static SDKSettings? NullableInstance => instance = instance.Alive ?? Content.Load<SDKSettings>(SettingsAsset);

    /// <summary>The shipped settings, or empty ones if there are none.</summary>
    public static SDKSettings Instance => instance = NullableInstance.Alive ?? new SDKSettings();

    public static bool ApplyMacroAfterChange
    {
        get => Instance.mApplyMacroAfterChange;
        set => Change(ref Instance.mApplyMacroAfterChange, value);
    }

    public static List<SDKMacroSettingNode> MacroNodeList
    {
        get => Instance.mMacroNodeList;
        set => Change(ref Instance.mMacroNodeList, value);
    }

    public static void RegisterChangeEventCallback(Action callback) => onChangeCallbacks += callback;
    public static void UnregisterChangeEventCallback(Action callback) => onChangeCallbacks -= callback;
    public static void ClearAllEventCallback() => onChangeCallbacks = null;

    // Changes made by a callback don't trigger the callbacks again.
    static void Change<T>(ref T setting, T value)
    {
        if (Equals(setting, value)) return;

        setting = value;
        if (isNotifying) return;

        isNotifying = true;
        try
        {
            onChangeCallbacks?.Invoke();
        }
        finally
        {
            isNotifying = false;
        }
    }
}

public sealed class SDKMacroSettingNode
{
    public bool show;
    public string identifier = "";
    public List<SDKMacroRoot> macroRoots = [];
}

public sealed class SDKMacroRoot
{
    public bool show;
    public string title = "";
    public List<SDKMacro> macros = [];
}

public class SubSDKMacro
{
    public bool value;
    public string label = "", tips = "", macro = "";
}

public sealed class SDKMacro : SubSDKMacro
{
    public bool subShow;
    public string subTitle = "";
    public List<SubSDKMacro> subMacros = [];
}
