using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;

namespace LocalServer;

/// <summary>
/// A secret that is known only to programs that can read the data folder. The server refuses HTTP requests without it, so only they
/// can get the public key that the gateway needs. Clients in turn ask the server to prove that it knows the secret, since any program may
/// have taken the port.
/// </summary>
sealed class DoorKey(string privateKey)
{
    /// <summary>Prefix of <see cref="Root"/>, the same for all keys.</summary>
    public const string RootPrefix = "/access_key=";

    const string Question = "PROVE";

    /// <summary>Root path of all routes. The log masks everything that follows a name like this.</summary>
    public string Root { get; } = RootPrefix + Sign(privateKey, "door");

    /// <summary>Returns the reply to the first line of a request if that asks for proof; otherwise null.</summary>
    public string? Answer(int port, string line) => line.Split(' ') is [Question, var nonce] ? Sign(privateKey, $"{port} {nonce}") : null;

    /// <summary>Asks the server for proof. Call this before sending anything else on a connection.</summary>
    /// <exception cref="IOException">There was no valid proof, so another program may be using the port.</exception>
    public async Task Check(int port, Stream connection, CancellationToken cancel)
    {
        string question = $"{Question} {RandomNumberGenerator.GetHexString(32)}";
        byte[] expected = Encoding.ASCII.GetBytes(Answer(port, question)!);
        byte[] received = new byte[expected.Length];
        await connection.WriteAsync(Encoding.ASCII.GetBytes($"{question}\r\n\r\n"), cancel);
        await connection.ReadExactlyAsync(received, cancel);
        if (!CryptographicOperations.FixedTimeEquals(received, expected))
            throw new IOException($"Port {port} of the local server is used by another program.");
    }

    /// <summary>Whether the server with this key answers at the port.</summary>
    public async Task<bool> IsServedAt(int port)
    {
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(1));
        using var client = new TcpClient();
        try
        {
            await client.ConnectAsync("127.0.0.1", port, limit.Token);
            await Check(port, client.GetStream(), limit.Token);
            return true;
        }
        catch (Exception silence) when (silence is IOException or SocketException or OperationCanceledException)
        {
            return false;
        }
    }

    static string Sign(string key, string text) =>
        Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(text)));
}
