namespace Plorn;

[Later("Social")]
public static class SDKFileServer
{
    public delegate void DownloadCallBack(bool success, string message, byte[]? imageData);

    public static void DownloadImage(string? url, DownloadCallBack callback) =>
        callback(false, string.IsNullOrEmpty(url) ? "Url is empty." : "Downloads are not available.", null);
}
