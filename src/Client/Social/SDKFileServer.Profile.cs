using Plorn.ProfileUpload;

namespace Plorn;

public enum SDKFileProfileStatus { LOCAL_SUCCESS = 1, CANCEL, ERROR, ERROR_COMPRESS, UPLOAD_SUCCESS, UPLOAD_ERROR }

/// <param name="message">A JSON object: what went well, or the reason.</param>
/// <param name="data">The service's JSON object, which says after the upload where the picture is.</param>
public delegate void GetProfileUploadCallBack(SDKFileProfileStatus status, string message, string data);

// A picture of the player's own as the head.
public static partial class SDKFileServer
{
    const int Stored = 200;

    /// <summary>
    /// Lets the player choose a picture on this device, cuts it, makes it small enough for a head and uploads it. Each stage is reported:
    /// first that there is a picture, then how the upload has ended.
    /// </summary>
    public static async void GetUserProfile(
        UserProfileConfig config, GetProfileUploadCallBack callBack, Http2.UploadProgress? profileUploadProgress)
    {
        byte[]? picture;
        try
        {
            int side = config.FileConfig.Tailor.Width;
            picture = await OwnPictures.Choose(side, side, isCut: true);
        }
        catch (Exception fault) when (fault is PlatformNotSupportedException or IOException or UnauthorizedAccessException)
        {
            callBack(SDKFileProfileStatus.ERROR, Wrapped("err", fault.Message), "");
            return;
        }

        if (picture == null)
        {
            callBack(SDKFileProfileStatus.CANCEL, Wrapped("cancel", ""), "");
            return;
        }

        callBack(SDKFileProfileStatus.LOCAL_SUCCESS, Wrapped("success", ""), Wrapped("local_uri", ""));
        if (config.FileConfig.UploadType == FileUploadType.NoUpload) return;

        var (result, message) = await UploadProfile(picture, profileUploadProgress, config.FileConfig.Mime, config.CheckType);
        if (result == null)
            callBack(SDKFileProfileStatus.UPLOAD_ERROR, Wrapped("err", message), "");
        else
            callBack(SDKFileProfileStatus.UPLOAD_SUCCESS, Wrapped("success", message), result);
    }

    /// <summary>Uploads a picture, which the service keeps for good. Without a result, the message says why it wasn't taken.</summary>
    public static async Task<(string? Result, string Message)> UploadProfile(
        byte[] file, Http2.UploadProgress? uploadProgress = null, string dataMime = "image/jpeg",
        FileCheckType checkType = FileCheckType.NoCheck)
    {
        string fileName = dataMime.Contains("jpeg") ? "image.jpeg" : "image.png";
        var answer = await SendForm(
            "/upload/permanent", file, fileName, dataMime, uploadProgress, ("check_type", $"{checkType}"), ("file_type", "1"));
        if (!answer.Success) return (null, answer.Message);
        if (answer.Members is not { } members || !members.Has("code")) return (null, $"NONE response code.data {answer.Content}");

        return members.Get("code", 0) == Stored
            ? (MiniJSON.Serialize(members.Raw("result")), answer.Message)
            : (null, members.Text("message"));
    }

    /// <summary>Puts a text into a JSON object. One that is such an object already stays as it is.</summary>
    static string Wrapped(string name, string text) => text.StartsWith('{') ? text : JsonMembers.Write((name, text));
}
