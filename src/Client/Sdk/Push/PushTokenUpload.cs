namespace Plorn;

/// <summary>Tells the message service of a push token, unless it has heard of it not long ago.</summary>
static class PushTokenUpload
{
    const string UploadedToken = "uploadedPushToken";
    const string RoleKey = "roleKey";

    /// <summary>In minutes, where the service names none.</summary>
    const long DefaultDuration = 1440;

    static long NowMinutes => new DateTimeOffset(Clock.UtcNow).ToUnixTimeSeconds() / 60;

    public static void Send(DeviceRegisterSNSArgs args)
    {
        long now = NowMinutes;
        if (args.DeviceToken == "" || IsKnown(args, now)) return;

        SDKPush.RegisterPushTokenToSNS(args, (code, _, _) =>
        {
            if (code == SDKPush.ResultCode.OK)
                KeyStore.Set(UploadedToken, JsonMembers.Write((RoleKey, args.UserID), (args.DeviceToken, $"{now}")));
        });
    }

    /// <summary>Whether the service has got this token for this character, and not long ago.</summary>
    static bool IsKnown(DeviceRegisterSNSArgs args, long now)
    {
        long duration = V3SDKManager.Instance.GateWayResultInfo.device_token_duration;
        if (duration < 0) duration = DefaultDuration;

        var record = JsonMembers.Of(KeyStore.GetString(UploadedToken));
        if (record?.Text(RoleKey) != args.UserID) return false;
        if (!long.TryParse(record.Text(args.DeviceToken), out long uploaded)) return false;

        long age = now - uploaded;
        return age >= 0 && age < duration;
    }
}
