/*
 * Checks Web against a server played by hand on a loopback socket. A test starts a request,
 * accepts its connection, writes the raw answer and then runs frames with Stage.Until, as a
 * request is marked done only in a frame. Accepting blocks the test's thread, so the request has
 * to be sent without the help of frames. xUnit creates the class anew for each test case, so each
 * has its own listener.
 */
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;

namespace Platform.Tests;

public sealed class WebTests : IDisposable
{
    /// <summary>
    /// Port 0 lets the system choose a free port, so Address must be read after Start.
    /// </summary>
    readonly TcpListener server = new(IPAddress.Loopback, 0);

    public WebTests() => server.Start();

    string Address => $"http://{server.LocalEndpoint}/entrance";

    public void Dispose() => server.Dispose();

    [Theory]
    [InlineData(200, null)]
    [InlineData(404, "HTTP 404 NotFound")]
    public void A_form_is_posted_and_the_answer_arrives_in_a_later_frame(int status, string? error) => Stage.Run(() =>
    {
        var loading = Web.Post(Address, new() { ["name"] = "a&b" }, headers: new() { ["Token"] = "7" });

        using var client = server.AcceptSocket();
        // Makes a request that stalls fail the test instead of hanging it.
        client.ReceiveTimeout = 30_000;
        string request = "";
        byte[] piece = new byte[1024];
        // The body may arrive separately from the headers, so reading goes on until its end. The &
        // in the value has to be escaped as %26, or it would begin another field.
        while (!request.EndsWith("name=a%26b"))
            request += Encoding.ASCII.GetString(piece, 0, client.Receive(piece));
        // The single character takes 3 bytes in UTF-8, hence the length of 3.
        client.Send(Encoding.UTF8.GetBytes($"HTTP/1.1 {status} X\r\nContent-Length: 3\r\nConnection: close\r\n\r\n好"));
        Assert.False(loading.IsDone);
        Stage.Until(() => loading.IsDone);

        Assert.Contains("Token: 7", request);
        // An error status still delivers the body: for 404 both Error and Result are set.
        Assert.Equal((error, status, "好"), (loading.Error, loading.Result!.Status, loading.Result.Text));
    });

    [Fact]
    public void An_endless_answer_is_an_error_once_it_is_too_long() => Stage.Run(() =>
    {
        var loading = Web.Get(Address, timeout: 0, maxBytes: 1 << 20);

        using var client = server.AcceptSocket();
        // No Content-Length is announced, so the limit can only be applied by counting what
        // arrives.
        client.Send("HTTP/1.1 200 OK\r\n\r\n"u8);
        Stage.Until(() =>
        {
            // Sixteen blocks of 64 KB reach the limit of 1 MB. This overload reports a closed
            // connection through its out parameter instead of throwing, since the client hangs up
            // while the server still sends.
            if (!loading.IsDone) client.Send(new byte[1 << 16], SocketFlags.None, out _);
            return loading.IsDone;
        });

        Assert.NotNull(loading.Error);
    });

    [Theory]
    [InlineData(8, null)]
    [InlineData(1, "Request timeout")]
    public void A_download_may_take_any_time_as_long_as_it_progresses(int pieces, string? error) => Stage.Run(() =>
    {
        var loading = Web.Get(Address, timeout: 3);

        using var client = server.AcceptSocket();
        client.Send("HTTP/1.1 200 OK\r\nContent-Length: 8\r\n\r\n"u8);
        // Eight pieces take 4 s, longer than the timeout of 3 s, but with gaps of only .5 s. After
        // a single piece the other 7 bytes never come, and the silence runs into the timeout.
        for (int sent = 0; sent < pieces; sent++)
        {
            client.Send("x"u8);
            Thread.Sleep(500);
        }

        Stage.Until(() => loading.IsDone);

        Assert.Equal(error, loading.Error);
    });

    [Fact]
    public void A_timeout_and_an_invalid_address_are_errors_not_exceptions() => Stage.Run(() =>
    {
        // The system completes the connection although nothing accepts it, so it is the answer
        // that is missing.
        var unanswered = Web.Get(Address, timeout: .1f);
        var nowhere = Web.Get("no address");

        Stage.Until(() => unanswered.IsDone && nowhere.IsDone);

        Assert.Equal("Request timeout", unanswered.Error);
        Assert.NotNull(nowhere.Error);
    });

    [Theory]
    [InlineData("localhost", true)]
    [InlineData("login.hotel.example", false)]
    public void Only_an_expired_certificate_of_the_right_host_suggests_a_wrong_date(string name, bool doubtsDate) => Stage.Run(() =>
    {
        using var key = RSA.Create(2048);
        var names = new SubjectAlternativeNameBuilder();
        names.AddDnsName(name);
        var request = new CertificateRequest($"CN={name}", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        request.CertificateExtensions.Add(names.Build());
        // Expired a year ago and self-signed in both cases; only the name decides whether the date
        // is suspected.
        using var expired = request.CreateSelfSigned(DateTimeOffset.UtcNow.AddYears(-2), DateTimeOffset.UtcNow.AddYears(-1));

        var loading = Web.Get($"https://localhost:{((IPEndPoint)server.LocalEndpoint).Port}/");
        using var connection = new SslStream(server.AcceptTcpClient().GetStream());
        Assert.ThrowsAny<Exception>(() =>
        {
            connection.AuthenticateAsServer(expired);
            // The client may refuse only after the server's side of the handshake has finished.
            // The connection then just closes, which is turned into an exception so that both ways
            // count.
            if (connection.ReadByte() < 0) throw new IOException("Refused.");
        });
        Stage.Until(() => loading.IsDone);

        Assert.NotNull(loading.Error);
        Assert.Equal(doubtsDate, Web.SuspectsWrongDate);
    });
}
