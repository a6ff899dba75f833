using System.Security.Cryptography;

namespace LocalServer;

/// <summary>The name and password of an account. Only a salted hash of the password is stored.</summary>
sealed class Passport
{
    const int Iterations = 210_000;

    /// <summary>Length of a salt or hash.</summary>
    const int Bytes = 32;

    static readonly Passport dummy = new() { Salt = RandomNumberGenerator.GetBytes(Bytes), Hash = RandomNumberGenerator.GetBytes(Bytes) };

    public long Id { get; init; }
    public string Name { get; init; } = "";
    public byte[] Salt { get; init; } = [];
    public byte[] Hash { get; init; } = [];

    public static Passport Create(long id, string name, string password)
    {
        byte[] salt = RandomNumberGenerator.GetBytes(Bytes);
        return new() { Id = id, Name = name, Salt = salt, Hash = HashOf(password, salt) };
    }

    /// <summary>Takes just as long for an unknown name, so that the response time doesn't reveal which names exist.</summary>
    public static bool Matches(Passport? passport, string password)
    {
        var candidate = passport ?? dummy;
        return CryptographicOperations.FixedTimeEquals(HashOf(password, candidate.Salt), candidate.Hash) && passport != null;
    }

    static byte[] HashOf(string password, byte[] salt) =>
        Rfc2898DeriveBytes.Pbkdf2(password, salt, Iterations, HashAlgorithmName.SHA512, Bytes);
}
