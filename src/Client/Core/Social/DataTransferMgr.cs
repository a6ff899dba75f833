using Plorn;

namespace Skeln;

/// <summary>Pictures and files that players share. It needs no setting up.</summary>
public static class DataTransferMgr
{
    public static void DownloadImage(string? downloadUrl, Action<byte[]>? OnDownloadSuccess, Action<string>? OnDownloadFail) =>
        SDKFileServer.DownloadImage(downloadUrl, (success, message, image) =>
        {
            if (success && image != null)
                OnDownloadSuccess?.Invoke(image);
            else
                OnDownloadFail?.Invoke(message);
        });

    /// <summary>This client uploads no files; the sender is told so instead of being left to wait.</summary>
    public static void UploadData(byte[] data, Action<string>? OnUploadSuccess, Action<string>? OnUploadFail,
        Action<float>? OnUploadProgress, string mimeType, string fileName, string folderPrefix) =>
        OnUploadFail?.Invoke("Uploads are not available.");
}
