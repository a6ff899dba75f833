using System.Security.Cryptography;
using Crypto;

namespace Net.Common;

/// <summary>
/// The key exchange, independent of the transport. The client sends a fresh key, encrypted with the server's RSA key. The server answers
/// with another fresh key, encrypted with the client's. This second key is the connection key: AES key and first counter block in both
/// directions.
/// </summary>
public static class AesKeyIV
{
    public const int KeyIVLen = 16;

    public static byte[] GenKeyIV() => RandomNumberGenerator.GetBytes(KeyIVLen);

    public static bool Check(byte[] bytes) => bytes.Length == KeyIVLen;

    /// <summary>The first half of a block that holds key and counter.</summary>
    public static byte[] PraseKey(byte[] bytes) => bytes[..KeyIVLen];

    /// <summary>The second half of such a block.</summary>
    public static byte[] PraseIV(byte[] bytes) => bytes[KeyIVLen..(2 * KeyIVLen)];

    /// <summary>Creates the client's message.</summary>
    public static byte[] Offer(string rsaPub, out byte[] clientKey)
    {
        clientKey = GenKeyIV();
        return Rsa.Encrypt(rsaPub, clientKey, out byte[] offer) ? offer : throw new IOException("Rsa Encrypt error");
    }

    /// <summary>Creates the server's message.</summary>
    public static byte[] Answer(string rsaKey, byte[] offer, out byte[] connectionKey)
    {
        if (!Rsa.Decrypt(rsaKey, offer, out byte[] clientKey))
            throw new IOException($"Rsa Decrypt Error ({offer.Length} bytes)");
        if (!Check(clientKey)) throw WrongLength(clientKey.Length);

        connectionKey = GenKeyIV();
        using var encryptor = new AesEncryptor(clientKey, clientKey);
        return encryptor.Encrypt(connectionKey);
    }

    /// <summary>Decrypts the connection key in the server's message.</summary>
    public static byte[] Accept(byte[] clientKey, byte[] answer)
    {
        if (!Check(answer)) throw WrongLength(answer.Length);

        using var decryptor = new AesDecryptor(clientKey, clientKey);
        return decryptor.Decrypt(answer);
    }

    internal static IOException WrongLength(int length) => new($"Aes Key IV len error {length}");
}
