using System.Security.Cryptography;
using System.Text;

namespace LocalServer;

/// <summary>An account: how its owner signs in, and their characters.</summary>
sealed class Account
{
    /// <summary>
    /// Lifetime of every token. It is long because a client can't renew its token while the computer sleeps, but plays on when it wakes.
    /// </summary>
    public static readonly TimeSpan TokenLifetime = TimeSpan.FromDays(30);

    public long Id { get; init; }
    public string UserType { get; init; } = "";

    /// <summary>For an anonymous player, the device id. It is enough to sign in, so never log it.</summary>
    public string UserName { get; init; } = "";

    /// <summary>Passports that also sign in to this account, by channel.</summary>
    public Dictionary<string, string> Links { get; init; } = [];

    public bool IsBanned { get; set; }
    public string Token { get; private set; } = "";
    public DateTimeOffset TokenExpiry { get; private set; }
    public List<CharacterEntry> Characters { get; private set; } = [];

    /// <summary>A linked passport works on either channel, so players needn't remember which one they linked it to.</summary>
    public bool AcceptsSignIn(string userType, string userName)
    {
        if (userType == UserType && userName == UserName) return true;

        return userType != AuthFeature.Anonymous && Links.ContainsValue(userName);
    }

    /// <summary>Whether the account was created with this passport rather than with a device.</summary>
    public bool WasCreatedWith(string passport) => UserType != AuthFeature.Anonymous && UserName == passport;

    /// <summary>Creates a new list, so that it is safe to call while looping over the old one.</summary>
    public void RemoveCharacter(long playerId) => Characters = [.. Characters.Where(entry => entry.PlayerId != playerId)];

    public Account Copy() =>
        new() { Id = Id, UserType = UserType, UserName = UserName, Links = Links, Token = Token, TokenExpiry = TokenExpiry };

    /// <summary>A token that is still valid is extended rather than replaced, since the client may be using it already.</summary>
    public void RenewToken(DateTimeOffset now)
    {
        if (now >= TokenExpiry) Token = RandomNumberGenerator.GetHexString(64, lowercase: true);
        TokenExpiry = now + TokenLifetime;
    }

    public bool AcceptsToken(string token, DateTimeOffset now) =>
        now < TokenExpiry && CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(token), Encoding.UTF8.GetBytes(Token));
}

sealed record CharacterEntry(long PlayerId, int ServerId)
{
    /// <summary>Unix time in seconds.</summary>
    public long LastLogin { get; set; }
}
