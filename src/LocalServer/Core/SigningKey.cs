using System.Security.Cryptography;
using System.Text;

namespace LocalServer;

/// <summary>A secret key, saved with the server's data, for recognising texts that the server has signed itself.</summary>
abstract class SigningKey
{
    public byte[] Bytes { get; } = RandomNumberGenerator.GetBytes(32);

    public string Sign(string text) => Convert.ToHexStringLower(HMACSHA256.HashData(Bytes, Encoding.UTF8.GetBytes(text)));

    public bool Verify(string text, string signature) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(signature), Encoding.UTF8.GetBytes(Sign(text)));
}
