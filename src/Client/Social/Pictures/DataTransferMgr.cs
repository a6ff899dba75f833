namespace Skeln;

/// <summary>Pictures and files that players share. It needs no setting up.</summary>
public static class DataTransferMgr
{
    /// <summary>Fetches a picture. One that the player has shared himself is here even before the service has it.</summary>
    public static void DownloadImage(string? downloadUrl, Action<byte[]>? OnDownloadSuccess, Action<string>? OnDownloadFail)
    {
        if (LFeed.I.GetCDNData(downloadUrl ?? "") is { } own)
        {
            OnDownloadSuccess?.Invoke(own);
            return;
        }

        SDKFileServer.DownloadImage(downloadUrl, (success, message, image) =>
        {
            if (success && image != null)
                OnDownloadSuccess?.Invoke(image);
            else
                OnDownloadFail?.Invoke(message);
        });
    }

    /// <summary>Uploads a file. The callbacks get the address at which everybody can see it from now on, or why it wasn't taken.</summary>
    public static async void UploadData(
        byte[] data, Action<string>? OnUploadSuccess, Action<string>? OnUploadFail, Action<float>? OnUploadProgress = null,
        string mimeType = "", string fileName = "", string folderPrefix = "")
    {
        var (address, message) = await SDKFileServer.UploadFile(
            data, fileName, (done, all) => OnUploadProgress?.Invoke((float)done / Math.Max(1, all)), mimeType, dirPrefix: folderPrefix);
        if (address != null)
            OnUploadSuccess?.Invoke(address);
        else
            OnUploadFail?.Invoke(message);
    }
}
