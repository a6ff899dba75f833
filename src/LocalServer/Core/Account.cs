using System.Security.Cryptography;
using System.Text;

namespace LocalServer;

/// <summary>A sign-in, with the characters that it leads to.</summary>
sealed class Account
{
    /// <summary>How long every token holds. A client can't renew any while the computer sleeps, and plays on when it wakes.</summary>
    public static readonly TimeSpan TokenLife = TimeSpan.FromDays(30);

    public long Id { get; init; }
    public string UserType { get; init; } = "";

    /// <summary>An anonymous player's device id, which is all that proves who they are: never log it.</summary>
    public string UserName { get; init; } = "";

    /// <summary>The passports by which the player also gets here, by their channels.</summary>
    public Dictionary<string, string> Links { get; init; } = [];

    public bool IsBanned { get; set; }
    public string Token { get; private set; } = "";
    public DateTimeOffset TokenExpiry { get; private set; }
    public List<CharacterEntry> Characters { get; private set; } = [];

    /// <summary>A passport leads here by either channel: players needn't remember by which they linked it.</summary>
    public bool IsReachedBy(string userType, string userName)
    {
        if (userType == UserType && userName == UserName) return true;

        return userType != AuthFeature.Anonymous && Links.ContainsValue(userName);
    }

    /// <summary>It began with that passport and not with a device.</summary>
    public bool BeganWith(string passport) => UserType != AuthFeature.Anonymous && UserName == passport;

    /// <summary>Makes a new list, so that a loop over the old one can go on.</summary>
    public void Forget(long playerId) => Characters = [.. Characters.Where(entry => entry.PlayerId != playerId)];

    public Account Copy() =>
        new() { Id = Id, UserType = UserType, UserName = UserName, Links = Links, Token = Token, TokenExpiry = TokenExpiry };

    /// <summary>A token that is still good only lives longer: the client may hold the answer to an earlier send.</summary>
    public void RenewToken(DateTimeOffset now)
    {
        if (now >= TokenExpiry) Token = RandomNumberGenerator.GetHexString(64, lowercase: true);
        TokenExpiry = now + TokenLife;
    }

    public bool Accepts(string token, DateTimeOffset now) =>
        now < TokenExpiry && CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(token), Encoding.UTF8.GetBytes(Token));
}

sealed record CharacterEntry(long PlayerId, int ServerId)
{
    /// <summary>In seconds since 1970.</summary>
    public long LastLogin { get; set; }
}
