using System.Text;

namespace Plorn;

/// <summary>Result of a request. Responses with an error status have content, too. It is null if no complete response arrived.</summary>
public readonly record struct HttpAnswer(bool Success, string Message, byte[]? Bytes = null)
{
    /// <summary>Whether the service rejected the token.</summary>
    public bool IsTokenRefused { get; init; }

    public string? Content => Bytes == null ? null : Encoding.UTF8.GetString(Bytes);

    /// <summary>Null if the content isn't a JSON object. Its size isn't limited, since a page of long letters can be large.</summary>
    public JsonMembers? Members =>
        MiniJSON.Deserialize(Content, int.MaxValue) is Dictionary<string, object?> members ? new(members) : null;

    /// <summary>Returns the objects in the given list of the response, or nothing if there is no such list.</summary>
    public IEnumerable<JsonMembers> Records(string name) => (Members?.List(name) ?? []).Select(JsonMembers.Of).OfType<JsonMembers>();
}

/// <summary>
/// Sends requests to the platform, and downloads files. If a host doesn't respond with status 200, the request is repeated with the
/// service's next host.
/// </summary>
public static class Http2
{
    public delegate void RequestCallBack(bool success, string message, string? content);
    public delegate void DownloadDataCallBack(bool success, string message, byte[]? data);
    public delegate void DownloadProgress(long downloaded, long length);
    public delegate void DownloadStreaming(byte[] dataFragment, int dataFragmentLength);
    public delegate void UploadProgress(long uploaded, long length);

    public static Task<HttpAnswer> PostForm(string url, Names.ServerName serverName, Dictionary<string, string>? param) =>
        new HttpCall(url, serverName, HTTPMethods.Post) { Form = param }.Send();

    public static void Post(string url, Names.ServerName serverName, Dictionary<string, string>? param, RequestCallBack? callBack) =>
        PostForm(url, serverName, param).Report(callBack);

    public static void Post(
        string url, Names.ServerName serverName, string rawData, RequestCallBack? callBack, Dictionary<string, string>? headers = null) =>
        Post(url, serverName, Encoding.UTF8.GetBytes(rawData), callBack, headers);

    public static void Post(
        string url, Names.ServerName serverName, byte[]? rawData, RequestCallBack? callBack,
        Dictionary<string, string>? headers = null, UploadProgress? uploadProgress = null) =>
        new HttpCall(url, serverName, HTTPMethods.Post) { Body = rawData, Headers = headers, Uploaded = uploadProgress }.Send()
            .Report(callBack);

    public static void Get(
        string url, Names.ServerName serverName, RequestCallBack? callBack, Dictionary<string, string>? headers = null) =>
        Get(url, serverName, callBack, null, null, headers);

    public static void Get(
        string url, Names.ServerName serverName, RequestCallBack? callBack,
        DownloadProgress? downloadProgress, DownloadStreaming? downloadStreaming, Dictionary<string, string>? headers = null) =>
        new HttpCall(url, serverName, HTTPMethods.Get)
        {
            Headers = headers,
            Downloaded = downloadProgress,
            Streamed = downloadStreaming,
        }.Send().Report(callBack);

    public static async void GetWithDownloadData(
        string url, DownloadDataCallBack? callBack,
        DownloadProgress? downloadProgress = null, DownloadStreaming? downloadStreaming = null, Dictionary<string, string>? headers = null,
        long maxBytes = int.MaxValue)
    {
        var call = new HttpCall(url, Names.ServerName.Undefined, HTTPMethods.Get)
        {
            Headers = headers,
            Downloaded = downloadProgress,
            Streamed = downloadStreaming,
            MaxBytes = maxBytes,
        };
        var answer = await call.Send();
        if (answer.Success)
            callBack?.Invoke(true, answer.Message, answer.Bytes);
        else
            callBack?.Invoke(false, answer.Content ?? answer.Message, null);
    }

    public static async void Report(this Task<HttpAnswer> request, RequestCallBack? callBack)
    {
        var answer = await request;
        callBack?.Invoke(answer.Success, answer.Message, answer.Content);
    }
}
