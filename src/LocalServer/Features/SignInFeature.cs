namespace LocalServer;

/// <summary>The service platform's part of a login: issues tokens for accounts and characters, and checks who can have them.</summary>
sealed class SignInFeature(World world)
{
    public const string AuthRoot = "/plorn/Auth", GatewayRoot = "/plorn/GateWay";

    const string AccountToken = "account", CharacterToken = "character", PassportToken = "passport";
    const int WrongCredentials = 5005;

    /// <summary>Maximum length of a device id, which is saved with the account.</summary>
    const int MaxDeviceIdLength = 400;

    /// <summary>The answer to calls without a valid token.</summary>
    public static readonly WebAnswer Unauthorized = new(401, "The token is missing, wrong or expired.");

    TokenKey Key => world.Shared.Get<TokenKey>();

    long Expiry => (world.Now + Account.TokenLifetime).ToUnixTimeSeconds();

    [Route($"{AuthRoot}/authorize"), Route($"{AuthRoot}/authorize/anonymous")]
    public object Authorize(WebCall call)
    {
        var (channel, user) = ParseUser(call);
        return call["password"] != "" && Check(channel, user, call["password"]) is { } name
            ? Describe(world.Accounts.Open(channel, name))
            : WebAnswer.Json(new { error_code = WrongCredentials, error_msg = "These credentials are invalid." }, 403);
    }

    [Route($"{AuthRoot}/refresh/token")]
    public object Refresh(WebCall call) => AsAccount(call, Describe);

    [Route($"{AuthRoot}/account/find")]
    public object Identities(WebCall call) =>
        AsAccount(call, account => new { accounts = account.Links.Select(link => new { user_type = link.Key, user_name = link.Value }) });

    /// <summary>
    /// Links a passport to an account, which can have one for each channel. The device with which the account began can't be replaced.
    /// </summary>
    [Route($"{AuthRoot}/account_link")]
    public object Link(WebCall call) => AsAccount(call, account =>
    {
        var (channel, user) = ParseUser(call);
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
            : new WebAnswer(403, "The character doesn't belong to this account."));

    [Route($"{GatewayRoot}/character/heartbeat")]
    public object Heartbeat(WebCall call) => Bearer(call, CharacterToken) == null ? Unauthorized : new { success = true };

    /// <summary>Returns the character whose token a call contains; null without a valid one, or if the character can't be loaded.</summary>
    public Player? CharacterOf(WebCall call) => Bearer(call, CharacterToken) is { } id ? world.TryFindPlayer(id) : null;

    /// <summary>Returns the answer for the call's character, or <see cref="Unauthorized"/> if <see cref="CharacterOf"/> is null.</summary>
    public object AsCharacter(WebCall call, Func<Player, object> answer) =>
        CharacterOf(call) is { } player ? answer(player) : Unauthorized;

    public string TokenOf(long character) => Issue(CharacterToken, character);

    /// <summary>Returns the id of the character to whom a token was issued; null if it isn't a valid token of a character.</summary>
    public long? CharacterIdOf(string token) => OwnerOf(token, CharacterToken);

    /// <summary>Returns the name under which accounts store this user; null if they can't sign in like this.</summary>
    /// <param name="user">The id of a device, which needs no other proof, or that of a passport, which may be followed by "@" and the
    /// application's id.</param>
    public string? Check(string channel, string user, string proof)
    {
        if (channel == AuthFeature.Anonymous) return user.Length is > 0 and <= MaxDeviceIdLength ? user : null;

        if (!AuthFeature.Channels.Contains(channel) || OwnerOf(proof, PassportToken) is not { } passport) return null;

        string name = user.Split('@')[0];
        return name == $"{passport}" ? name : null;
    }

    public string PassportTokenOf(long passport) => Issue(PassportToken, passport);

    // Some requests for an anonymous sign-in only contain the device. In all others, the channel comes first.
    static (string Channel, string User) ParseUser(WebCall call) => call["user"].Split(':', 2) switch
    {
        [var channel, var user] => (channel, user),
        [var device] when call.Path.EndsWith("/anonymous", StringComparison.Ordinal) => (AuthFeature.Anonymous, device),
        _ => ("", ""),
    };

    object Describe(Account account) =>
        new { jwt = Issue(AccountToken, account.Id), account_id = account.Id, account_id_str = $"{account.Id}", expire_at = Expiry };

    object AsAccount(WebCall call, Func<Account, object> answer) =>
        Bearer(call, AccountToken) is { } id && world.Accounts.Find(id) is { } account ? answer(account) : Unauthorized;

    string Issue(string kind, long id)
    {
        string claim = $"{kind}.{id}.{Expiry}";
        return $"{claim}.{Key.Sign(claim)}";
    }

    /// <summary>Returns the id to which the call's token was issued; null if there is no valid token of this kind.</summary>
    long? Bearer(WebCall call, string kind) =>
        call.Headers["Authorization"]?.Split(' ') is ["Bearer", var token] ? OwnerOf(token, kind) : null;

    long? OwnerOf(string token, string kind)
    {
        if (token.Split('.') is not [var issued, var id, var expiry, var signature] || issued != kind) return null;
        if (!Key.Verify($"{kind}.{id}.{expiry}", signature)) return null;

        return world.Now.ToUnixTimeSeconds() < long.Parse(expiry) ? long.Parse(id) : null;
    }
}

sealed class TokenKey : SigningKey;
