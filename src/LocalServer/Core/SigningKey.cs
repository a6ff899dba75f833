using System.Security.Cryptography;
using System.Text;

namespace LocalServer;

/// <summary>
/// A key that only this server has, saved with its data. It recognises the server's own signatures, which nobody else can forge.
/// </summary>
abstract class SigningKey
{
    public byte[] Bytes { get; } = RandomNumberGenerator.GetBytes(32);

    public string Sign(string text) => Convert.ToHexStringLower(HMACSHA256.HashData(Bytes, Encoding.UTF8.GetBytes(text)));

    public bool Verify(string text, string signature) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(signature), Encoding.UTF8.GetBytes(Sign(text)));
}
