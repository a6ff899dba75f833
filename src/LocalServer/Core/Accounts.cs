using System.Security.Cryptography;
using System.Text;

namespace LocalServer;

/// <summary>Who may log in, and which characters are theirs.</summary>
sealed class Accounts
{
    readonly List<Account> all = [];
    long lastAccountId = 10_000;
    long lastPlayerId = 100_000;

    public IReadOnlyList<Account> All => all;

    public Account? Find(long id) => all.Find(account => account.Id == id);

    public Account? OwnerOf(long playerId) => all.Find(account => account.Characters.Exists(character => character.PlayerId == playerId));

    /// <summary>The first sign-in makes the account.</summary>
    public Account Open(string userType, string userName)
    {
        if (all.Find(account => account.UserType == userType && account.UserName == userName) is { } known) return known;

        all.Add(new Account { Id = ++lastAccountId, UserType = userType, UserName = userName });
        return all[^1];
    }

    public CharacterEntry AddCharacter(Account account, int serverId)
    {
        account.Characters.Add(new CharacterEntry(++lastPlayerId, serverId));
        return account.Characters[^1];
    }
}

sealed class Account
{
    static readonly TimeSpan TokenLife = TimeSpan.FromDays(30);

    public long Id { get; init; }
    public string UserType { get; init; } = "";

    /// <summary>For an anonymous player the device id, which is all that proves who they are: never log it.</summary>
    public string UserName { get; init; } = "";

    public bool IsBanned { get; set; }
    public string Token { get; private set; } = "";
    public DateTimeOffset TokenExpiry { get; private set; }
    public List<CharacterEntry> Characters { get; } = [];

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
