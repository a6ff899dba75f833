using System.Security.Cryptography;
using System.Text;

namespace Net.Xmpp;

/// <summary>A sign-in that never sends the password. The server must prove that it has a key derived from the password.</summary>
sealed class Scram(HashAlgorithmName hash, string user, string password, string? nonce = null)
{
    const int MaxIterations = 1_000_000;

    readonly string clientNonce = nonce ?? Convert.ToBase64String(RandomNumberGenerator.GetBytes(18));
    byte[] serverSignature = [];

    public string First => "n,," + FirstBare;

    /// <summary>The part of the first message that both sides sign later.</summary>
    string FirstBare => $"n={Escape(user)},r={clientNonce}";

    /// <exception cref="IOException">A field of the challenge is missing or invalid.</exception>
    /// <exception cref="FormatException">The salt isn't base64.</exception>
    public string Respond(string challenge)
    {
        var fields = Fields(challenge);
        bool hasOwnNonce = fields.GetValueOrDefault('r')?.StartsWith(clientNonce, StringComparison.Ordinal) == true;
        bool hasRounds = int.TryParse(fields.GetValueOrDefault('i'), out int rounds) && rounds is > 0 and <= MaxIterations;
        if (!hasOwnNonce || !hasRounds || !fields.TryGetValue('s', out string? salt))
            throw new IOException("The server's sign-in challenge is invalid.");

        string answer = $"c=biws,r={fields['r']}";
        byte[] signed = Encoding.UTF8.GetBytes($"{FirstBare},{challenge},{answer}");
        byte[] salted = SaltedPassword(Convert.FromBase64String(salt), rounds);
        serverSignature = Sign(Sign(salted, "Server Key"u8), signed);

        byte[] clientKey = Sign(salted, "Client Key"u8);
        byte[] proof = Sign(CryptographicOperations.HashData(hash, clientKey), signed);
        for (int i = 0; i < proof.Length; i++) proof[i] ^= clientKey[i];
        return $"{answer},p={Convert.ToBase64String(proof)}";
    }

    /// <summary>Whether the server's last message proves that it has the key derived from the password.</summary>
    public bool VerifyServer(string success)
    {
        string expected = $"v={Convert.ToBase64String(serverSignature)}";
        return CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(success), Encoding.UTF8.GetBytes(expected));
    }

    byte[] SaltedPassword(byte[] salt, int rounds)
    {
        int size = hash == HashAlgorithmName.SHA1 ? SHA1.HashSizeInBytes : SHA256.HashSizeInBytes;
        return Rfc2898DeriveBytes.Pbkdf2(Encoding.UTF8.GetBytes(password), salt, rounds, hash, size);
    }

    byte[] Sign(byte[] key, ReadOnlySpan<byte> text) => CryptographicOperations.HmacData(hash, key, text.ToArray());

    static string Escape(string name) => name.Replace("=", "=3D").Replace(",", "=2C");

    static Dictionary<char, string> Fields(string message) =>
        message.Split(',').Where(field => field.Length > 1 && field[1] == '=').DistinctBy(field => field[0])
            .ToDictionary(field => field[0], field => field[2..]);
}
