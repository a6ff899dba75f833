namespace Public;

// Ids that this device uses to sign in
public sealed partial class PlatformInfo
{
    public const string PPF_UDIDSuffix = "udid_suffix_key";
    const string UsingKey = "Using_ID";
    const string SavedKey = "Saved_IDs";
    const string GameTag = "@0077";

    string? udid, udidv1;
    List<string>? deviceIDs;

    /// <summary>Sent with the id in an anonymous sign-in.</summary>
    public static string SDKPassword => SDKAuth.AnonymousPassword;

    public string GetShortDeviceInfo() => $"model:{Foundation.GetDeviceModel()},os:{Foundation.GetOperatingSystem()}";

    /// <summary>Returns the id for signing in: the device's own, or one that was chosen in this run.</summary>
    public string GetUDID() => udid ??= Foundation.GetUDID() + GetUdidSuffix() + GameTag;
    public string GetUDIDForSDK() => GetUDID();
    public string GetUdidMd5() => NetUtils.GetMd5(GetUDID());

    /// <summary>Returns the id in its older format.</summary>
    public string GetUDIDV1() => udidv1 ??= GetAndroidID() + GetSecondId() + GetUdidSuffix() + GameTag;

    /// <summary>Returns the device's advertising id after "@" if it has one, or else its GUID after "$".</summary>
    string GetSecondId() => GetADID() != "" ? $"@{GetADID()}" : $"${GetGUID()}";

    public string GetUdidSuffix() => KeyStore.GetString(PPF_UDIDSuffix);
    public string GetAndroidID() => KRVOpenUDID.GetAndroidID();
    public string GetGUID() => KRVOpenUDID.GetGUID();
    public string GetADID() => KRVOpenUDID.GetADID();
    public string GetGAID() => KRVOpenUDID.GetGAID();
    public string GetUsingAccount() => KeyStore.Has(UsingKey) ? KeyStore.GetString(UsingKey) : GetUDID();

    /// <summary>Makes the platform treat this as a new device.</summary>
    public void CreatNewUDID(string suffix)
    {
        KeyStore.SetIdentity(PPF_UDIDSuffix, suffix);
        KeyStore.Save();
        udid = null;
    }

    /// <summary>
    /// If no saved account belongs to this device, signs in as the device whose account was played last. Otherwise, a saved game that was
    /// copied without the settings would be inaccessible. Does nothing if the id has a suffix from <see cref="CreatNewUDID"/>.
    /// </summary>
    /// <param name="devices">The devices that saved accounts belong to, starting with the one whose account was played last.</param>
    public void RestoreLastDevice(IReadOnlyList<string> devices)
    {
        if (devices.Contains(GetUDID()) || GetUdidSuffix() != "") return;
        if (devices is not [var last, ..] || !last.EndsWith(GameTag, StringComparison.Ordinal)) return;

        KRVOpenUDID.SaveUDID(last[..^GameTag.Length]);
        udid = null;
    }

    /// <summary>Returns the ids to choose from, starting with the latest choice.</summary>
    public List<string> GetDeviceIDs() => deviceIDs ??= ReadDeviceIDs() ?? [GetUsingAccount()];

    /// <summary>
    /// Uses exactly this id to sign in, but only during this run. Also stores the choice. Returns true if <see cref="GetDeviceIDs"/> didn't
    /// contain the id before.
    /// </summary>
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

    /// <summary>
    /// If no other ids are left, the device's own id is added. If the removed id was the chosen one, the latest of the others
    /// replaces it.
    /// </summary>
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
