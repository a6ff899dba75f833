namespace Plorn;

/// <summary>Data that is sent to the message service with a push token.</summary>
public sealed record DeviceRegisterSNSArgs
{
    public string DeviceType { get; init; } = "";
    public string DeviceToken { get; init; } = "";
    public string Language { get; init; } = "";
    public string UserID { get; init; } = "";
    public string UserName { get; init; } = "";
    public string UserAccount { get; init; } = "";

    // Further ids and the location of the device. Empty values aren't sent.
    public string BaiduAppID { get; init; } = "";
    public string BaiduUserID { get; init; } = "";
    public string BaiduChannel { get; init; } = "";
    public string Location { get; init; } = "";
    public string BundleID { get; init; } = "";
    public string DeviceID { get; init; } = "";

    internal Dictionary<string, object?> ToFields()
    {
        Dictionary<string, object?> fields = new()
        {
            ["device_type"] = DeviceType,
            ["device_token"] = DeviceToken,
            ["language"] = Language,
            ["user_id"] = UserID,
            ["user_name"] = UserName,
            ["for_user"] = UserAccount,
        };
        AddUnlessBlank("baidu_appid", BaiduAppID);
        AddUnlessBlank("baidu_user", BaiduUserID);
        AddUnlessBlank("baidu_channel", BaiduChannel);
        AddUnlessBlank("location", Location);
        AddUnlessBlank("appID", BundleID);
        AddUnlessBlank("device_id", DeviceID);
        return fields;

        void AddUnlessBlank(string name, string value)
        {
            if (!string.IsNullOrWhiteSpace(value)) fields[name] = value;
        }
    }
}
