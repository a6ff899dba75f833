using System.Net;

namespace Plorn;

public enum HTTPMethods { Get, Head, Post, Put, Delete, Patch, Merge, Options }

/// <summary>
/// One request, kept whole so that it can be sent again. Tokens travel in it, so it goes over HTTPS or to this machine only.
/// </summary>
/// <param name="Service">Which of the game's own services stands there. An address that anybody may have written is
/// <see cref="Names.ServerName.Undefined"/>, which learns nothing of the player.</param>
sealed record HttpCall(string Url, Names.ServerName Service, HTTPMethods Method)
{
    const int LongestPlainField = 256;
    const int MostRedirects = 5;

    internal static HttpClient Client { get; set; } = new(new SocketsHttpHandler
    {
        AllowAutoRedirect = false,
        AutomaticDecompression = DecompressionMethods.All,
        Proxy = new OutwardProxy(),
        ConnectCallback = Web.Connect,
        ConnectTimeout = TimeSpan.FromSeconds(20),
        PooledConnectionIdleTimeout = Web.LongestRest,
    });

    public Dictionary<string, string>? Form { get; init; }
    public Dictionary<string, string>? Headers { get; init; }
    public byte[]? Body { get; init; }
    public Http2.DownloadProgress? Downloaded { get; init; }
    public Http2.DownloadStreaming? Streamed { get; init; }
    public Http2.UploadProgress? Uploaded { get; init; }

    /// <summary>The largest answer that is kept whole, once it is unpacked. A longer one is a failure.</summary>
    public long MostBytes { get; init; } = int.MaxValue;

    public async Task<HttpAnswer> Send()
    {
        var (answer, status) = await SendOnce(MostRedirects);
        if (status == HttpStatusCode.OK) return answer;

        string next = Names.SharedInstance.RetryGetServerUrl(Service, Url);
        return next == "" ? answer : await (this with { Url = next }).Send();
    }

    async Task<(HttpAnswer, HttpStatusCode)> SendOnce(int redirectsLeft)
    {
        if (!NetUtils.IsSecureAddress(Url))
            return (new(false, $"error : url error -> url = {Url.Split('?')[0]}"), 0);

        try
        {
            using var request = MakeRequest();
            using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(60));

            // Off the main thread, so that connecting never holds a frame up.
            using var response = await Web.Run(() => Client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, limit.Token));
            bool isRedirect = response.StatusCode is >= HttpStatusCode.Moved and < HttpStatusCode.BadRequest;
            if (isRedirect && redirectsLeft > 0 && response.Headers.Location is { } target)
                return await RedirectedTo(new Uri(new Uri(Url), target)).SendOnce(redirectsLeft - 1);

            byte[] content = await Receive(response.Content, limit.Token);
            return (AnswerOf(response, content), response.StatusCode);
        }
        catch (OperationCanceledException stop)
        {
            bool hasConnected = stop.InnerException is not TimeoutException;
            return (new(false, hasConnected ? "Processing the request Timed Out!" : "Connection Timed Out!"), 0);
        }
        catch (Exception fault) when (fault is HttpRequestException or IOException or InvalidDataException)
        {
            return (new(false, $"Request Finished with Error! {fault.Message}"), 0);
        }
        catch (FormatException fault)
        {
            return (new(false, $"CreateRequest has exception:{fault.Message}"), 0);
        }
    }

    /// <summary>
    /// What the call says of the player is for the host that was asked. Another one is asked like any address of the web.
    /// </summary>
    HttpCall RedirectedTo(Uri target)
    {
        bool isSameHost = target.Authority == new Uri(Url).Authority;
        if (isSameHost) return this with { Url = target.AbsoluteUri };

        return new(target.AbsoluteUri, Names.ServerName.Undefined, HTTPMethods.Get)
        {
            Downloaded = Downloaded,
            Streamed = Streamed,
            MostBytes = MostBytes,
        };
    }

    HttpRequestMessage MakeRequest()
    {
        var request = new HttpRequestMessage(new HttpMethod($"{Method}".ToUpperInvariant()), Url) { Content = MakeContent() };
        Dictionary<string, string> headers = new(Headers ?? [], StringComparer.OrdinalIgnoreCase);

        // For a guest the device id is all that proves who they are, so nobody else learns it.
        bool isOwnService = Service != Names.ServerName.Undefined;
        string? udid = SDKAuth.GetSDKAuthInitialedParameter(AuthPlatform.Unknown)?.Udid;
        if (isOwnService && !string.IsNullOrWhiteSpace(udid)) headers.TryAdd("udid", udid);

        foreach (var (name, value) in headers)
        {
            if (value.AsSpan().ContainsAny('\r', '\n'))
                throw new FormatException($"The header {name} holds a line break.");
            if (!request.Headers.TryAddWithoutValidation(name, value))
                request.Content?.Headers.Add(name, value);
        }

        return request;
    }

    HttpContent? MakeContent()
    {
        if (Body != null) return Uploaded == null ? new ByteArrayContent(Body) : new ReportedContent(Body, Uploaded);
        if (Form is not { Count: > 0 }) return null;
        if (Form.Values.All(value => value.Length <= LongestPlainField)) return new FormUrlEncodedContent(Form);

        var parts = new MultipartFormDataContent();
        foreach (var (name, value) in Form) parts.Add(new StringContent(value), $"\"{name}\"");
        return parts;
    }

    static HttpAnswer AnswerOf(HttpResponseMessage response, byte[] content)
    {
        bool success = response.IsSuccessStatusCode || response.StatusCode == HttpStatusCode.NotModified;
        string message = success ? "Request success" : response.ReasonPhrase ?? $"{response.StatusCode}";
        return new(success, message, content) { IsTokenRefused = response.StatusCode == HttpStatusCode.Unauthorized };
    }

    async Task<byte[]> Receive(HttpContent content, CancellationToken limit)
    {
        if (Downloaded == null && Streamed == null)
        {
            return await Web.Run(async () =>
            {
                await content.LoadIntoBufferAsync(MostBytes, limit);
                return await content.ReadAsByteArrayAsync(limit);
            });
        }

        using var stream = await content.ReadAsStreamAsync(limit);
        using var kept = new MemoryStream();
        byte[] fragment = new byte[256 * 1024];
        long received = 0;
        while (await stream.ReadAsync(fragment, limit) is > 0 and int count)
        {
            if (Streamed == null)
                kept.Write(fragment, 0, count);
            else
                Streamed(fragment, count);

            received += count;
            Downloaded?.Invoke(received, content.Headers.ContentLength ?? received);
        }

        return kept.ToArray();
    }
}

/// <summary>Goes out in pieces. The thread that made it hears after each how much has gone.</summary>
sealed class ReportedContent(byte[] body, Http2.UploadProgress report) : HttpContent
{
    const int Piece = 16 * 1024;

    readonly IProgress<long> sent = new Progress<long>(bytes => report(bytes, body.Length));

    protected override Task SerializeToStreamAsync(Stream stream, TransportContext? context) =>
        SerializeToStreamAsync(stream, context, CancellationToken.None);

    protected override async Task SerializeToStreamAsync(Stream stream, TransportContext? context, CancellationToken cancel)
    {
        for (int start = 0; start < body.Length; start += Piece)
        {
            int end = Math.Min(start + Piece, body.Length);
            await stream.WriteAsync(body.AsMemory(start..end), cancel);
            sent.Report(end);
        }
    }

    protected override bool TryComputeLength(out long length)
    {
        length = body.Length;
        return true;
    }
}
