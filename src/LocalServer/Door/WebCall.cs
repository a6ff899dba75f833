using System.Collections.Specialized;
using System.Net.Http.Headers;
using System.Text;
using System.Text.Json;
using System.Web;

namespace LocalServer;

/// <summary>
/// Marks a feature's method that takes a <see cref="WebCall"/>. The method returns a <see cref="WebAnswer"/>, or any object to be sent as
/// JSON. A path that ends in "/" also matches everything below it.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
sealed class RouteAttribute(string path) : Attribute
{
    /// <summary>Maximum length of a request's body in bytes, unless the route sets its own.</summary>
    public const int DefaultMaxBodySize = 64 << 10;

    public string Path => path;

    /// <summary>Maximum length of a request's body for this route, in bytes.</summary>
    public int LargestBody { get; init; } = DefaultMaxBodySize;
}

/// <summary>An HTTP request.</summary>
sealed class WebCall(string pathAndQuery, byte[]? body = null)
{
    const string Disposition = "Content-Disposition:";

    readonly string[] address = pathAndQuery.Split('?', 2);

    public string Method { get; init; } = "GET";
    public NameValueCollection Headers { get; init; } = [];
    public byte[] Body { get; } = body ?? [];

    /// <summary>The path below the server's root, decoded. It may contain "..", so never use it as a file path unchecked.</summary>
    public string Path => Uri.UnescapeDataString(address[0]);

    public string Text => Encoding.UTF8.GetString(Body);

    /// <summary>Returns a value from the query or, if that has none, from the posted form; otherwise an empty string.</summary>
    public string this[string name] => Query[name] ?? Form[name] ?? "";

    NameValueCollection Query => field ??= HttpUtility.ParseQueryString(address.ElementAtOrDefault(1) ?? "");

    NameValueCollection Form => field ??= Boundary is { } boundary ? ReadParts(boundary, Text) : HttpUtility.ParseQueryString(Text);

    /// <summary>Returns the content of a file uploaded with a form; empty if there is none.</summary>
    public byte[] File(string name)
    {
        // Latin-1 has a character for every byte, so no data is lost.
        string? value = Boundary == null ? null : ReadParts(Boundary, Encoding.Latin1.GetString(Body))[name];
        return value == null ? [] : Encoding.Latin1.GetBytes(value);
    }

    /// <summary>The separator between the parts of a multipart form; null for any other body.</summary>
    string? Boundary
    {
        get
        {
            if (!MediaTypeHeaderValue.TryParse(Headers["Content-Type"], out var type)) return null;
            if (type.MediaType != "multipart/form-data") return null;

            var boundary = type.Parameters.FirstOrDefault(parameter => parameter.Name == "boundary");
            return boundary?.Value?.Trim('"') ?? "";
        }
    }

    /// <summary>Parses a multipart form. Each part consists of headers, an empty line and the value.</summary>
    static NameValueCollection ReadParts(string boundary, string body)
    {
        NameValueCollection fields = [];
        foreach (string part in $"\r\n{body}".Split($"\r\n--{boundary}"))
        {
            if (part.Split("\r\n\r\n", 2) is not [var headers, var value]) continue;

            string? disposition = Array.Find(
                headers.Split("\r\n"), header => header.StartsWith(Disposition, StringComparison.OrdinalIgnoreCase));
            if (ContentDispositionHeaderValue.TryParse(disposition?[Disposition.Length..], out var field))
                fields.Add(field.Name?.Trim('"'), value);
        }

        return fields;
    }
}

/// <summary>The answer to an HTTP request.</summary>
sealed record WebAnswer(int Status, byte[] Body, string ContentType = "application/octet-stream")
{
    public WebAnswer(int status, string text = "") : this(status, Encoding.UTF8.GetBytes(text), "text/plain; charset=utf-8") { }

    public Dictionary<string, string> Headers { get; init; } = [];

    public static WebAnswer Json(object? value, int status = 200) =>
        new(status, JsonSerializer.SerializeToUtf8Bytes(value), "application/json");
}
