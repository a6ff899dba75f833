using System.Net;

namespace Plorn;

public enum HTTPMethods { Get, Head, Post, Put, Delete, Patch, Merge, Options }

/// <summary>A request, which can be sent repeatedly. Since it may contain tokens, it is only sent over HTTPS or to this machine.</summary>
/// <param name="Service">The service at this address. Use <see cref="Names.ServerName.Undefined"/> for addresses from untrusted sources, so
/// that the device id isn't sent there.</param>
sealed record HttpCall(string Url, Names.ServerName Service, HTTPMethods Method)
{
    const int MaxPlainFieldLength = 256;
    const int MaxRedirects = 5;

    internal static HttpClient Client { get; set; } = new(new SocketsHttpHandler
    {
        AllowAutoRedirect = false,
        AutomaticDecompression = DecompressionMethods.All,
        Proxy = new OutboundProxy(),
        ConnectCallback = Web.Connect,
        ConnectTimeout = TimeSpan.FromSeconds(20),
        PooledConnectionIdleTimeout = Web.MaxIdleTime,
    });

    public Dictionary<string, string>? Form { get; init; }
    public Dictionary<string, string>? Headers { get; init; }
    public byte[]? Body { get; init; }
    public Http2.DownloadProgress? Downloaded { get; init; }
    public Http2.DownloadStreaming? Streamed { get; init; }
    public Http2.UploadProgress? Uploaded { get; init; }

    /// <summary>
    /// Maximum size of a response, after decompression. Larger ones are errors. Ignored if there is a callback for the download.
    /// </summary>
    public long MaxBytes { get; init; } = int.MaxValue;

    public async Task<HttpAnswer> Send()
    {
        var (answer, status) = await SendOnce(MaxRedirects);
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
            using var request = CreateRequest();
            using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(60));

            // Runs in the background, so that connecting doesn't delay a frame.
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
    /// Data about the player is only meant for the original host. A redirect to another host becomes a plain request without it.
    /// </summary>
    HttpCall RedirectedTo(Uri target)
    {
        bool isSameHost = target.Authority == new Uri(Url).Authority;
        if (isSameHost) return this with { Url = target.AbsoluteUri };

        return new(target.AbsoluteUri, Names.ServerName.Undefined, HTTPMethods.Get)
        {
            Downloaded = Downloaded,
            Streamed = Streamed,
            MaxBytes = MaxBytes,
        };
    }

    HttpRequestMessage CreateRequest()
    {
        var request = new HttpRequestMessage(new HttpMethod($"{Method}".ToUpperInvariant()), Url) { Content = CreateContent() };
        Dictionary<string, string> headers = new(Headers ?? [], StringComparer.OrdinalIgnoreCase);

        // The device id is the only credential of an anonymous player, so don't send it to other hosts.
        bool isOwnService = Service != Names.ServerName.Undefined;
        string? udid = SDKAuth.GetSDKAuthInitialedParameter(AuthPlatform.Unknown)?.Udid;
        if (isOwnService && !string.IsNullOrWhiteSpace(udid)) headers.TryAdd("udid", udid);

        foreach (var (name, value) in headers)
        {
            if (value.AsSpan().ContainsAny('\r', '\n'))
                throw new FormatException($"The header {name} contains a line break.");
            if (!request.Headers.TryAddWithoutValidation(name, value))
                request.Content?.Headers.Add(name, value);
        }

        return request;
    }

    HttpContent? CreateContent()
    {
        if (Body != null) return Uploaded == null ? new ByteArrayContent(Body) : new ProgressContent(Body, Uploaded);
        if (Form is not { Count: > 0 }) return null;
        if (Form.Values.All(value => value.Length <= MaxPlainFieldLength)) return new FormUrlEncodedContent(Form);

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
                await content.LoadIntoBufferAsync(MaxBytes, limit);
                return await content.ReadAsByteArrayAsync(limit);
            });
        }

        using var stream = await content.ReadAsStreamAsync(limit);
        using var buffer = new MemoryStream();
        byte[] fragment = new byte[256 * 1024];
        long received = 0;
        while (await stream.ReadAsync(fragment, limit) is > 0 and int count)
        {
            if (Streamed == null)
                buffer.Write(fragment, 0, count);
            else
                Streamed(fragment, count);

            received += count;
            Downloaded?.Invoke(received, content.Headers.ContentLength ?? received);
        }

        return buffer.ToArray();
    }
}

/// <summary>Sends the body in chunks. Reports the progress after each one on the original thread.</summary>
sealed class ProgressContent(byte[] body, Http2.UploadProgress report) : HttpContent
{
    const int ChunkSize = 16 * 1024;

    readonly IProgress<long> sent = new Progress<long>(bytes => report(bytes, body.Length));

    protected override Task SerializeToStreamAsync(Stream stream, TransportContext? context) =>
        SerializeToStreamAsync(stream, context, CancellationToken.None);

    protected override async Task SerializeToStreamAsync(Stream stream, TransportContext? context, CancellationToken cancel)
    {
        for (int start = 0; start < body.Length; start += ChunkSize)
        {
            int end = Math.Min(start + ChunkSize, body.Length);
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
