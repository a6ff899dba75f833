namespace Script.Logo;

/// <summary>Stores how often the player has seen certain hints. The keys offered here contain the player's id.</summary>
public sealed class PlayerTriggerPrefMgr : Ins<PlayerTriggerPrefMgr>
{
    public const int ClickSearchLimit = 3, ClickTriggerLimit = 3;

    public string UIClickSaveKey => KeyOf("TriggerClickUITimes");
    public string ClickSearchTimesSaveKey => KeyOf("TriggerClickSearchTimes");
    public string ClickMAPOPGUIDSaveKey => KeyOf("MapOpGuid");

    public int Get(string key) => KeyStore.GetInt(key);

    /// <summary>"0" if the key is missing.</summary>
    public string GetStr(string key) => KeyStore.Has(key) ? KeyStore.GetString(key) : "0";

    public void Save(string key, int value) => GamePlayerPrefs.Save(KeyStore.Set, key, value);
    public void Save(string key, string value) => GamePlayerPrefs.Save(KeyStore.Set, key, value);

    static string KeyOf(string name) => $"{LPlayer.I.PlayerID}_{name}";
}
