using System.Security.Cryptography;
using System.Text;

namespace LocalServer;

/// <summary>A key of this server alone, saved with it. What it has signed is known again later, and nobody else can sign for it.</summary>
abstract class SigningKey
{
    public byte[] Bytes { get; } = RandomNumberGenerator.GetBytes(32);

    public string Sign(string text) => Convert.ToHexStringLower(HMACSHA256.HashData(Bytes, Encoding.UTF8.GetBytes(text)));

    public bool HasSigned(string text, string signature) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(signature), Encoding.UTF8.GetBytes(Sign(text)));
}
