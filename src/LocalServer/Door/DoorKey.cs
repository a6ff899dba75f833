using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;

namespace LocalServer;

/// <summary>
/// What only those who may read the data folder can know. Without it nobody gets an answer from the HTTP door, nor from there the public
/// key that the gateway needs. And a client asks the server to prove that it knows it too, since any program may have taken the port.
/// </summary>
sealed class DoorKey(string privateKey)
{
    /// <summary>What <see cref="Root"/> begins with, whatever the key.</summary>
    public const string RootStart = "/access_key=";

    const string Question = "PROVE";

    /// <summary>The root of all routes. The log hides what follows such a name.</summary>
    public string Root { get; } = RootStart + Sign(privateKey, "door");

    /// <summary>The answer to the first line of a request, if that is the question for a proof.</summary>
    public string? Answer(int port, string line) => line.Split(' ') is [Question, var nonce] ? Sign(privateKey, $"{port} {nonce}") : null;

    /// <summary>Asks on a new connection, before anything else is said on it.</summary>
    /// <exception cref="IOException">Somebody else is at the port.</exception>
    public async Task Check(int port, Stream connection, CancellationToken cancel)
    {
        string question = $"{Question} {RandomNumberGenerator.GetHexString(32)}";
        byte[] expected = Encoding.ASCII.GetBytes(Answer(port, question)!);
        byte[] given = new byte[expected.Length];
        await connection.WriteAsync(Encoding.ASCII.GetBytes($"{question}\r\n\r\n"), cancel);
        await connection.ReadExactlyAsync(given, cancel);
        if (!CryptographicOperations.FixedTimeEquals(given, expected))
            throw new IOException($"Another program has port {port} of the local server.");
    }

    /// <summary>Whether the server of this key answers at the port.</summary>
    public async Task<bool> IsAt(int port)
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
