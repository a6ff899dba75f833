namespace Script.Logo;

/// <summary>Counts, for the player who is logged in, how often a guiding hint was shown. Keys are used as they are given.</summary>
public sealed class PlayerTriggerPrefMgr : Ins<PlayerTriggerPrefMgr>
{
    public const int ClickSearchLimit = 3, ClickTriggerLimit = 3;

    public string UIClickSaveKey => KeyOf("TriggerClickUITimes");
    public string ClickSearchTimesSaveKey => KeyOf("TriggerClickSearchTimes");
    public string ClickMAPOPGUIDSaveKey => KeyOf("MapOpGuid");

    public int Get(string key) => KeyStore.GetInt(key);

    /// <summary>"0" when it is missing.</summary>
    public string GetStr(string key) => KeyStore.Has(key) ? KeyStore.GetString(key) : "0";

    public void Save(string key, int value) => GamePlayerPrefs.Save(KeyStore.Set, key, value);
    public void Save(string key, string value) => GamePlayerPrefs.Save(KeyStore.Set, key, value);

    static string KeyOf(string name) => $"{LPlayer.I.PlayerID}_{name}";
}
