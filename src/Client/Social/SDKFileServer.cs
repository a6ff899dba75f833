namespace Plorn;

public enum FileCheckType { NoCheck, WeakCheck, StrongCheck }

/// <summary>The platform's file service. It stores pictures and sounds from players under a public address.</summary>
public static partial class SDKFileServer
{
    /// <summary>In bytes.</summary>
    const int MaxImageSize = 1 << 20, MaxDownloadSize = 8 << 20;

    const string FormType = "application/x-www-form-urlencoded";

    public delegate void DownloadCallBack(bool success, string message, byte[]? imageData);
    public delegate void UploadImageCallBack(bool success, string message, string? content);

    /// <summary>Unused. Uploads an image encoded in Base64.</summary>
    public static async void UploadImage(
        string imageBase64String, FileCheckType checkType, string env, string dataMime, string mfileName, UploadImageCallBack callback,
        string dirPrefix = "")
    {
        Span<byte> room = new byte[MaxImageSize];
        if (!Convert.TryFromBase64String(imageBase64String, room, out int length) || length >= MaxImageSize)
        {
            callback(false, "图片大于1M,请上传小于1M 的图片", null);
            return;
        }

        (string Name, string Value)[] fields =
        [
            ("access_token", ""),
            ("check_type", $"{checkType}"),
            ("env", env),
            ("data_mime", dataMime),
            ("file_name", mfileName),
            ("dir_prefix", dirPrefix),
        ];
        string query = string.Join('&', fields.Select(field => $"{field.Name}={Uri.EscapeDataString(field.Value)}"));

        // The service expects this content type, although the body is JSON.
        var answer = await Send($"/upload?{query}",
            new StringContent(JsonMembers.Write(("content", imageBase64String)), System.Text.Encoding.UTF8, FormType), null);
        callback(answer.Success, answer.Message, answer.Content);
    }

    public static void DownloadImage(string? url, DownloadCallBack callback)
    {
        if (string.IsNullOrEmpty(url))
            callback(false, "Url is empty.", null);
        else if (IsOnThisMachine(url) && !IsOnThisMachine(Names.SharedInstance.GetServerUrl(Names.ServerName.Fileserver)))
            callback(false, "The other players can't access an address on this machine.", null);
        else
            Http2.GetWithDownloadData(url, callback.Invoke, maxBytes: MaxDownloadSize);
    }

    static bool IsOnThisMachine(string address) => Uri.TryCreate(address, UriKind.Absolute, out var place) && place.IsLoopback;

    /// <summary>Unused. Downloads a file without the checks and the size limit of <see cref="DownloadImage"/>.</summary>
    public static void DownloadFile(string url, DownloadCallBack callBack, Http2.DownloadProgress? downloadProgress = null) =>
        Http2.GetWithDownloadData(url, callBack.Invoke, downloadProgress);

    /// <summary>Returns the public address of the file. If the upload fails, it is null and the message contains the reason.</summary>
    public static async Task<(string? Address, string Message)> UploadFile(
        byte[] file, string fileName = "image.png", Http2.UploadProgress? uploadProgress = null, string dataMime = "image/png",
        FileCheckType checkType = FileCheckType.NoCheck, string? dirPrefix = null)
    {
        var answer = await SendForm(
            "/upload/new", file, fileName, dataMime, uploadProgress, ("check_type", $"{checkType}"), ("dir_prefix", dirPrefix));
        var members = answer.Members;
        string message = answer.Success ? members?.Text("message") ?? "" : answer.Message;
        return (AddressIn(members?.Object("result")), message);
    }

    static Task<HttpAnswer> SendForm(
        string path, byte[] file, string fileName, string dataMime, Http2.UploadProgress? progress,
        params ReadOnlySpan<(string Name, string? Value)> fields)
    {
        var form = new MultipartFormDataContent();
        foreach (var (name, value) in fields)
            if (value != null) form.Add(new StringContent(value), $"\"{name}\"");

        var part = new ByteArrayContent(file);
        part.Headers.ContentType = new(dataMime == "" ? "application/octet-stream" : dataMime);
        form.Add(part, "\"file\"", $"\"{fileName}\"");

        // This service expects the game's id again after the colon, not its version.
        string game = V3SDKManager.Instance.appInfo.GameId;
        return Send($"{path}?client_id={game}:{game}", form, progress);
    }

    /// <summary>Returns the address of an uploaded file, from the first region that has one; null if none has.</summary>
    internal static string? AddressIn(JsonMembers? regions) =>
        new[] { "cn", "en" }.Select(region => regions?.Object(region).Text("visit_url"))
            .FirstOrDefault(address => !string.IsNullOrEmpty(address));

    static async Task<HttpAnswer> Send(string path, HttpContent content, Http2.UploadProgress? progress)
    {
        if (Utils.GlobalUtil.sCharacterJwtToken is not { Length: > 0 } token)
            return new(false, "character JWTToken error!");

        string url = Names.SharedInstance.GetServerUrl(Names.ServerName.Fileserver) + path;
        var headers = new Dictionary<string, string>
        {
            [SDKCore.JWTTokenKey] = SDKCore.CreateJWTToken(token),
            ["Content-Type"] = $"{content.Headers.ContentType}",
        };
        var answer = await new HttpCall(url, Names.ServerName.Fileserver, HTTPMethods.Post)
        {
            Body = await content.ReadAsByteArrayAsync(), Headers = headers, Uploaded = progress,
        }.Send();
        Utils.LogUtil.Log(
            $"SDKFS...{path.Split('?')[0]} isSuccess = {answer.Success}, message = {answer.Message}, content = {answer.Content}");
        return answer;
    }
}
