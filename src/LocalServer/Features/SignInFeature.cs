namespace LocalServer;

/// <summary>The service platform's part of a login: tokens for accounts and their characters, and who may have them.</summary>
sealed class SignInFeature(World world)
{
    public const string AuthRoot = "/plorn/Auth", GatewayRoot = "/plorn/GateWay";

    const string ForAccount = "account", ForCharacter = "character", ForPassport = "passport";
    const int WrongCredentials = 5005;

    /// <summary>The length of a device's id, in letters. It is kept with the account.</summary>
    const int LongestDevice = 400;

    /// <summary>The answer to calls whose token is no good.</summary>
    public static readonly WebAnswer NotAllowed = new(401, "The token is missing, wrong or expired.");

    TokenKey Key => world.Shared.Get<TokenKey>();

    long Expiry => (world.Now + Account.TokenLife).ToUnixTimeSeconds();

    [Route($"{AuthRoot}/authorize"), Route($"{AuthRoot}/authorize/anonymous")]
    public object Authorize(WebCall call)
    {
        var (channel, user) = UserIn(call);
        return call["password"] != "" && Check(channel, user, call["password"]) is { } name
            ? Describe(world.Accounts.Open(channel, name))
            : WebAnswer.Json(new { error_code = WrongCredentials, error_msg = "Nobody can sign in with this." }, 403);
    }

    [Route($"{AuthRoot}/refresh/token")]
    public object Refresh(WebCall call) => AsAccount(call, Describe);

    [Route($"{AuthRoot}/account/find")]
    public object Identities(WebCall call) =>
        AsAccount(call, account => new { accounts = account.Links.Select(link => new { user_type = link.Key, user_name = link.Value }) });

    /// <summary>An account keeps the device that it began with, and takes one passport for each channel.</summary>
    [Route($"{AuthRoot}/account_link")]
    public object Link(WebCall call) => AsAccount(call, account =>
    {
        var (channel, user) = UserIn(call);
        if (channel == AuthFeature.Anonymous) return new { success = user == account.UserName };

        string? name = Check(channel, user, call["password"]);
        return new { success = name != null && world.Accounts.TryLink(account, channel, name) };
    });

    [Route($"{GatewayRoot}/characters")]
    public object Characters(WebCall call) => AsAccount(call, account => new
    {
        characters = account.Characters.Select(entry => new { character_id = $"{entry.PlayerId}", server_id = $"{entry.ServerId}" }),
    });

    [Route($"{GatewayRoot}/authorize/character")]
    public object AuthorizeCharacter(WebCall call) => AsAccount(call, account =>
        long.TryParse(call["current_character_id"], out long id) && world.Accounts.OwnerOf(id) == account
            ? new { jwt = TokenOf(id), account_id = $"{account.Id}", expire_at = Expiry }
            : new WebAnswer(403, "The character is not this account's."));

    [Route($"{GatewayRoot}/character/heartbeat")]
    public object Heartbeat(WebCall call) => Bearer(call, ForCharacter) == null ? NotAllowed : new { success = true };

    /// <summary>
    /// The character whose token a call brings; null if it brings none that is good. Every service of a character asks this first.
    /// </summary>
    public Player? CharacterOf(WebCall call) => Bearer(call, ForCharacter) is { } id ? world.TryFindPlayer(id) : null;

    /// <summary>The answer for that character, if its token is good.</summary>
    public object AsCharacter(WebCall call, Func<Player, object> answer) =>
        CharacterOf(call) is { } player ? answer(player) : NotAllowed;

    public string TokenOf(long character) => Issue(ForCharacter, character);

    /// <summary>Whose token it is; null for one that isn't a character's, or no longer.</summary>
    public long? CharacterIdOf(string token) => OwnerOf(token, ForCharacter);

    /// <summary>Under which name accounts know who signs in. Null for whoever can't prove it.</summary>
    /// <param name="user">A device's id is its own proof. That of a passport may have the application's behind an "@".</param>
    public string? Check(string channel, string user, string proof)
    {
        if (channel == AuthFeature.Anonymous) return user.Length is > 0 and <= LongestDevice ? user : null;

        if (!AuthFeature.Channels.Contains(channel) || OwnerOf(proof, ForPassport) is not { } passport) return null;

        string name = user.Split('@')[0];
        return name == $"{passport}" ? name : null;
    }

    public string ProofOf(long passport) => Issue(ForPassport, passport);

    // The first step of an anonymous sign-in names the device alone, all others put the channel before it.
    static (string Channel, string User) UserIn(WebCall call) => call["user"].Split(':', 2) switch
    {
        [var channel, var user] => (channel, user),
        [var device] when call.Path.EndsWith("/anonymous", StringComparison.Ordinal) => (AuthFeature.Anonymous, device),
        _ => ("", ""),
    };

    object Describe(Account account) =>
        new { jwt = Issue(ForAccount, account.Id), account_id = account.Id, account_id_str = $"{account.Id}", expire_at = Expiry };

    object AsAccount(WebCall call, Func<Account, object> answer) =>
        Bearer(call, ForAccount) is { } id && world.Accounts.Find(id) is { } account ? answer(account) : NotAllowed;

    string Issue(string kind, long id)
    {
        string claim = $"{kind}.{id}.{Expiry}";
        return $"{claim}.{Key.Sign(claim)}";
    }

    /// <summary>Whom the request's token was issued to, if it is of that kind and still good.</summary>
    long? Bearer(WebCall call, string kind) =>
        call.Headers["Authorization"]?.Split(' ') is ["Bearer", var token] ? OwnerOf(token, kind) : null;

    long? OwnerOf(string token, string kind)
    {
        if (token.Split('.') is not [var issued, var id, var expiry, var signature] || issued != kind) return null;
        if (!Key.HasSigned($"{kind}.{id}.{expiry}", signature)) return null;

        return world.Now.ToUnixTimeSeconds() < long.Parse(expiry) ? long.Parse(id) : null;
    }
}

sealed class TokenKey : SigningKey;
