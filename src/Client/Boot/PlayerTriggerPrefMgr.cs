[Later("Boot")]
public sealed class PlayerTriggerPrefMgr : Ins<PlayerTriggerPrefMgr>
{
    /// <summary>"0" when nothing is stored.</summary>
    public string GetStr(string key) => KeyStore.Has(key) ? KeyStore.GetString(key) : "0";

    public void Save(string key, string value)
    {
        KeyStore.Set(key, value);
        KeyStore.Save();
    }
}
