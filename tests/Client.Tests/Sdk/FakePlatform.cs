using System.Net;

namespace Plorn.Tests;

/// <summary>Replaces the network: answers by host and path, and records all requests.</summary>
sealed class FakePlatform : HttpMessageHandler
{
    public sealed record Call(Uri Address, string Body, string? Bearer, string? Udid);

    public List<Call> Calls { get; } = [];
    public Dictionary<string, (int Status, string Body)> Answers { get; } = [];

    /// <summary>Runs a test with the sign-in services on the host "one" and, as a fallback, "two".</summary>
    public static void Run(Action<FakePlatform> test) => Stage.Run(() =>
    {
        var platform = new FakePlatform();
        var real = HttpCall.Client;
        HttpCall.Client = new HttpClient(platform);
        try
        {
            string hosts = """
                {"host":"one","https_port":443,"port":"","path":"","schema":"https",
                 "host2":"","https_port2":"","port2":"","path2":"","schema2":"",
                 "host3":"two","https_port3":":7666","port3":"","path3":"","schema3":"https"}
                """;
            platform.Answers["127.0.0.1/batchlocate"] = (200, $$$"""{"servers":{"auth2":{{{hosts}}},"gateway2":{{{hosts}}}}}""");
            V3SDKManager.Instance.Logout();
            V3SDKManager.Instance.isInit = false;
            V3SDKManager.Instance.Init(new() { GameId = "j6", GameVersion = "1.0", ClientKey = "key" }, null);
            Stage.Until(() => V3SDKManager.Instance.isInit);
            test(platform);
        }
        finally
        {
            HttpCall.Client = real;
            SDKLogin.Register(new SDKAuthGoogle());
        }
    });

    public static AuthResult Await(Action<SDKAuth.AuthCallBack> start)
    {
        List<AuthResult> results = [];
        start((code, message, data) => results.Add(new(code, message, data)));
        Stage.Until(() => results.Count > 0);
        return Assert.Single(results);
    }

    /// <summary>Sets the answer to a path of a service, at whichever address the game uses for it.</summary>
    public void Answer(Names.ServerName service, string path, string body)
    {
        var address = AddressOf(service, path);
        Answers[address.Host + address.AbsolutePath] = (200, body);
    }

    public Call[] To(Names.ServerName service, string path) => To(AddressOf(service, path).AbsolutePath);

    public Call[] To(string path)
    {
        lock (Calls) return [.. Calls.Where(call => call.Address.AbsolutePath == path)];
    }

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel)
    {
        var address = request.RequestUri!;
        string sent = request.Content == null ? "" : await request.Content.ReadAsStringAsync(cancel);
        string? udid = request.Headers.TryGetValues("udid", out var values) ? values.Single() : null;
        lock (Calls) Calls.Add(new(address, Uri.UnescapeDataString(sent), request.Headers.Authorization?.Parameter, udid));

        var (status, body) = Answers.GetValueOrDefault(address.Host + address.AbsolutePath, (404, ""));
        var response = new HttpResponseMessage((HttpStatusCode)status) { Content = new StringContent(body) };
        if (status == 302) response.Headers.Location = new Uri(body);
        return response;
    }

    static Uri AddressOf(Names.ServerName service, string path) => new(Names.SharedInstance.GetServerUrl(service) + path);
}
