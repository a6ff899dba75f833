namespace Plorn;

[Later("Social")]
public static class SDKFileServer
{
    public delegate void DownloadCallBack(bool success, string message, byte[]? imageData);

    public static void DownloadImage(string? url, DownloadCallBack callback) =>
        callback(false, string.IsNullOrEmpty(url) ? "Url is empty." : "Downloads are not available.", null);

    public static void GetUserProfile(UserProfileConfig config, Action<SDKFileProfileStatus, string, string> callBack, Action<long, long> progress) =>
        FloatTips.FloatNotOpenYet();
}

public enum SDKFileProfileStatus { LOCAL_SUCCESS = 1, CANCEL, ERROR, ERROR_COMPRESS, UPLOAD_SUCCESS, UPLOAD_ERROR }

/// <summary>Unless it says otherwise, the picture is shrunk to 128 pixels and uploaded unchecked.</summary>
public sealed class UserProfileConfig
{
    public string DirPrefix { get; set; } = "";
}
