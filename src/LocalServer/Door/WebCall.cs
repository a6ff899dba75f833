using System.Collections.Specialized;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;
using System.Web;

namespace LocalServer;

/// <summary>
/// Marks a feature's method that takes a <see cref="WebCall"/>. It returns a <see cref="WebAnswer"/>, or any object to be sent as JSON.
/// A path that ends in "/" also serves all below it.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
sealed class RouteAttribute(string path) : Attribute
{
    public string Path => path;
}

/// <summary>An HTTP request.</summary>
sealed class WebCall(string pathAndQuery, byte[]? body = null)
{
    readonly string[] address = pathAndQuery.Split('?', 2);

    public string Method { get; init; } = "GET";
    public NameValueCollection Headers { get; init; } = [];
    public byte[] Body { get; } = body ?? [];

    /// <summary>As the caller wrote it, so it may hold "..": never make a file's path of it unchecked.</summary>
    public string Path => Uri.UnescapeDataString(address[0]);

    public string Text => Encoding.UTF8.GetString(Body);

    /// <summary>A value of the query, else of a posted form, else empty.</summary>
    public string this[string name] =>
        HttpUtility.ParseQueryString(address.ElementAtOrDefault(1) ?? "")[name] ?? FormField(name) ?? "";

    // A form with a long value comes in parts.
    string? FormField(string name) => Headers["Content-Type"]?.StartsWith("multipart/") == true
        ? Regex.Match(Text, $"; name=\"{Regex.Escape(name)}\".*?\r\n\r\n(.*?)\r\n--", RegexOptions.Singleline).Groups[1].Value
        : HttpUtility.ParseQueryString(Text)[name];
}

sealed record WebAnswer(int Status, byte[] Body, string ContentType = "application/octet-stream")
{
    public WebAnswer(int status, string text = "") : this(status, Encoding.UTF8.GetBytes(text), "text/plain; charset=utf-8") { }

    public Dictionary<string, string> Headers { get; init; } = [];

    public static WebAnswer Json(object? value, int status = 200) => new(status, JsonSerializer.SerializeToUtf8Bytes(value), "application/json");
}
