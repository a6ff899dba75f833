namespace Skeln;

/// <summary>Uploads and downloads the pictures and files that players share.</summary>
public static class DataTransferMgr
{
    /// <summary>Downloads a shared file. Those that the player has just shared are cached, even during the upload.</summary>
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

    /// <summary>Uploads a file. The callbacks get the public address of the file, or the reason why the upload failed.</summary>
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
