namespace Public;

// The ids under which this device signs in.
public sealed partial class PlatformInfo
{
    public const string PPF_UDIDSuffix = "udid_suffix_key";
    const string UsingKey = "Using_ID";
    const string SavedKey = "Saved_IDs";
    const string GameTag = "@0077";

    string? udid, udidv1;
    List<string>? deviceIDs;

    /// <summary>What the anonymous sign-in sends besides the id.</summary>
    public static string SDKPassword => SDKAuth.AnonymousPassword;

    public string GetShortDeviceInfo() => $"model:{Foundation.GetDeviceModel()},os:{Foundation.GetOperatingSystem()}";

    /// <summary>The id for signing in: the device's own, unless <see cref="SetUsingAccount"/> chose another.</summary>
    public string GetUDID() => udid ??= Foundation.GetUDID() + GetUdidSuffix() + GameTag;
    public string GetUDIDForSDK() => GetUDID();
    public string GetUdidMd5() => NetUtils.GetMd5(GetUDID());

    /// <summary>The older form of the id.</summary>
    public string GetUDIDV1() => udidv1 ??= GetAndroidID() + GetSecondId() + GetUdidSuffix() + GameTag;

    /// <summary>The advertising id where the device has one, else that of the installation.</summary>
    string GetSecondId() => GetADID() != "" ? $"@{GetADID()}" : $"${GetGUID()}";

    public string GetUdidSuffix() => KeyStore.GetString(PPF_UDIDSuffix);
    public string GetAndroidID() => KRVOpenUDID.GetAndroidID();
    public string GetGUID() => KRVOpenUDID.GetGUID();
    public string GetADID() => KRVOpenUDID.GetADID();
    public string GetGAID() => KRVOpenUDID.GetGAID();
    public string GetUsingAccount() => KeyStore.Has(UsingKey) ? KeyStore.GetString(UsingKey) : GetUDID();

    /// <summary>Makes the device a new one to the platform.</summary>
    public void CreatNewUDID(string suffix)
    {
        KeyStore.SetIdentity(PPF_UDIDSuffix, suffix);
        KeyStore.Save();
        udid = null;
    }

    /// <summary>
    /// Signs in as the last device that has played here if this one never has: a folder may have been copied without its settings, or
    /// while a new game was open in its place, and the saved game in it would be out of reach.
    /// </summary>
    /// <param name="devices">All that have played here, the last one first.</param>
    public void ReturnAs(IReadOnlyList<string> devices)
    {
        if (devices.Contains(GetUDID()) || GetUdidSuffix() != "") return;
        if (devices is not [var last, ..] || !last.EndsWith(GameTag, StringComparison.Ordinal)) return;

        KRVOpenUDID.SaveUDID(last[..^GameTag.Length]);
        udid = null;
    }

    /// <summary>The ids that were used here, the latest first.</summary>
    public List<string> GetDeviceIDs() => deviceIDs ??= ReadDeviceIDs() ?? [GetUsingAccount()];

    /// <summary>Signs in under exactly this id from now on. True if it is new here.</summary>
    public bool SetUsingAccount(string id)
    {
        var ids = GetDeviceIDs();
        bool isNew = !ids.Remove(id);
        ids.Insert(0, id);
        udid = id;
        KeyStore.SetIdentity(UsingKey, id);
        SaveDeviceIDs();
        return isNew;
    }

    /// <summary>The device's own id remains when all others have gone.</summary>
    public void RemoveDeviceUniqueID(string id)
    {
        var ids = GetDeviceIDs();
        ids.Remove(id);
        if (id == udid) udid = null;
        if (ids.Count == 0) ids.Add(GetUDID());
        if (id == KeyStore.GetString(UsingKey))
        {
            udid = ids[0];
            KeyStore.SetIdentity(UsingKey, udid);
        }

        SaveDeviceIDs();
    }

    static List<string>? ReadDeviceIDs()
    {
        var saved = MiniJSON.Deserialize(KeyStore.GetString(SavedKey)) as Dictionary<string, object?>;
        return saved?.GetValueOrDefault("IDs") is List<object?> ids ? [.. ids.OfType<string>()] : null;
    }

    void SaveDeviceIDs()
    {
        KeyStore.SetIdentity(SavedKey, MiniJSON.Serialize(new Dictionary<string, object> { ["IDs"] = GetDeviceIDs() }));
        KeyStore.Save();
    }
}
