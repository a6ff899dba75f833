namespace Plorn;

/// <summary>Sends a push token to the message service, unless that was done recently.</summary>
static class PushTokenUpload
{
    const string UploadedToken = "uploadedPushToken";
    const string RoleKey = "roleKey";

    /// <summary>In minutes. Used if the service doesn't specify a duration.</summary>
    const long DefaultDuration = 1440;

    static long NowMinutes => new DateTimeOffset(Clock.UtcNow).ToUnixTimeSeconds() / 60;

    public static void Send(DeviceRegisterSNSArgs args)
    {
        long now = NowMinutes;
        if (args.DeviceToken == "" || IsRecentlyUploaded(args, now)) return;

        SDKPush.RegisterPushTokenToSNS(args, (code, _, _) =>
        {
            if (code == SDKPush.ResultCode.OK)
                KeyStore.Set(UploadedToken, JsonMembers.Write((RoleKey, args.UserID), (args.DeviceToken, $"{now}")));
        });
    }

    /// <summary>Whether this token was recently sent for this character.</summary>
    static bool IsRecentlyUploaded(DeviceRegisterSNSArgs args, long now)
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
