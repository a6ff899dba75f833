using Plorn.ProfileUpload;

namespace Plorn;

public enum SDKFileProfileStatus { LOCAL_SUCCESS = 1, CANCEL, ERROR, ERROR_COMPRESS, UPLOAD_SUCCESS, UPLOAD_ERROR }

/// <param name="message">A JSON object with the success or error message.</param>
/// <param name="data">After a successful upload, the JSON object returned by the service, with the address of the picture.</param>
public delegate void GetProfileUploadCallBack(SDKFileProfileStatus status, string message, string data);

// Upload of the player's own picture as an avatar
public static partial class SDKFileServer
{
    const int Stored = 200;

    /// <summary>
    /// Lets the player choose a picture on this device, crops and scales it for an avatar, and uploads it. Calls back when there is a
    /// picture or the attempt has ended without one, and again with the result of the upload, if there is one.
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
            callBack(SDKFileProfileStatus.ERROR, WrapInJson("err", fault.Message), "");
            return;
        }

        if (picture == null)
        {
            callBack(SDKFileProfileStatus.CANCEL, WrapInJson("cancel", ""), "");
            return;
        }

        callBack(SDKFileProfileStatus.LOCAL_SUCCESS, WrapInJson("success", ""), WrapInJson("local_uri", ""));
        if (config.FileConfig.UploadType == FileUploadType.NoUpload) return;

        var (result, message) = await UploadProfile(picture, profileUploadProgress, config.FileConfig.Mime, config.CheckType);
        if (result == null)
            callBack(SDKFileProfileStatus.UPLOAD_ERROR, WrapInJson("err", message), "");
        else
            callBack(SDKFileProfileStatus.UPLOAD_SUCCESS, WrapInJson("success", message), result);
    }

    /// <summary>Uploads a picture for permanent storage. If that fails, the result is null and the message contains the reason.</summary>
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

    /// <summary>Wraps a text in a JSON object, unless it already is one.</summary>
    static string WrapInJson(string name, string text) => text.StartsWith('{') ? text : JsonMembers.Write((name, text));
}
