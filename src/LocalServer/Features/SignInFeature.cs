using System.Security.Cryptography;
using System.Text;

namespace LocalServer;

/// <summary>The service platform's part of a login: where its services are, and tokens for accounts and characters.</summary>
sealed class SignInFeature(World world)
{
    public const string TranslateRoot = "/plorn/Translate";

    public const string AuthRoot = "/plorn/Auth";

    const string GatewayRoot = "/plorn/GateWay", CollectorRoot = "/plorn/Collector";
    const string ForAccount = "account", ForCharacter = "character", ForPassport = "passport";
    const int WrongCredentials = 5005;

    /// <summary>The length of a device's id, in letters. It is kept with the account.</summary>
    const int LongestDevice = 400;

    /// <summary>The answer to calls whose token is no good.</summary>
    public static readonly WebAnswer NotAllowed = new(401, "The token is missing, wrong or expired.");

    long Expiry => (world.Now + Account.TokenLife).ToUnixTimeSeconds();

    [Route("/batchlocate")]
    public object Locate(WebCall call) => new
    {
        servers = new Dictionary<string, object>
        {
            ["auth2"] = HostsOf(AuthRoot),
            ["gateway2"] = HostsOf(GatewayRoot),
            ["collector"] = HostsOf(CollectorRoot),
            ["mailserver"] = HostsOf(MailServiceFeature.Root),
            ["pay2"] = HostsOf(PayFeature.Root),
            ["translate"] = HostsOf(TranslateRoot),
            ["fileserver"] = HostsOf(FileFeature.Root),
            ["message"] = HostsOf(MessageServiceFeature.Root),
            [LocalHost.ChatDomain] = ChatHost(),
        },
    };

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

    [Route($"{CollectorRoot}/sdklog/config")]
    public object LogConfig(WebCall call) => new { info = new { enable_log_collect = false } };

    /// <summary>
    /// The character whose token a call brings; null if it brings none that is good. Every service of a character asks this first.
    /// </summary>
    public Player? CharacterOf(WebCall call) => Bearer(call, ForCharacter) is { } id ? world.TryFindPlayer(id) : null;

    /// <summary>The answer for that character, if its token is good.</summary>
    public object AsCharacter(WebCall call, Func<Player, object> answer) =>
        CharacterOf(call) is { } player ? answer(player) : NotAllowed;

    public string TokenOf(long character) => Issue(ForCharacter, character);

    /// <summary>Whose token it is; null for one that isn't a character's, or no longer.</summary>
    public long? CharacterOf(string token) => OwnerOf(token, ForCharacter);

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

    // The client adds no colon before a port, so the port stands in the host.
    Dictionary<string, string> HostsOf(string path)
    {
        var root = new Uri(world.Addresses.Web);
        return Host(root.Scheme, root.Authority, "", root.AbsolutePath + path);
    }

    Dictionary<string, string> ChatHost() =>
        world.Addresses.Chat.Split(':') is [var host, var port] ? Host("tcp", host, port, "") : Host("", "", "", "");

    /// <summary>The members of the second and third host have to be there too.</summary>
    static Dictionary<string, string> Host(string schema, string host, string port, string path)
    {
        string[] members = ["host", "https_port", "port", "path", "schema"];
        string[] endings = ["", "2", "3"];
        var hosts = endings.SelectMany(ending => members.Select(member => member + ending)).ToDictionary(member => member, _ => "");
        hosts["schema"] = schema;
        hosts["host"] = host;
        hosts["https_port"] = port;
        hosts["path"] = path;
        return hosts;
    }

    string Issue(string kind, long id) => Signed($"{kind}.{id}.{Expiry}");

    /// <summary>Whom the request's token was issued to, if it is of that kind and still good.</summary>
    long? Bearer(WebCall call, string kind) =>
        call.Headers["Authorization"]?.Split(' ') is ["Bearer", var token] ? OwnerOf(token, kind) : null;

    long? OwnerOf(string token, string kind)
    {
        if (token.Split('.') is not [_, var id, var expiry, _]) return null;

        byte[] expected = Encoding.UTF8.GetBytes(Signed($"{kind}.{id}.{expiry}"));
        bool isGenuine = CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(token), expected);
        return isGenuine && world.Now.ToUnixTimeSeconds() < long.Parse(expiry) ? long.Parse(id) : null;
    }

    string Signed(string claim)
    {
        byte[] key = world.Shared.Get<TokenKey>().Bytes;
        byte[] signature = HMACSHA256.HashData(key, Encoding.UTF8.GetBytes(claim));
        return $"{claim}.{Convert.ToHexStringLower(signature)}";
    }
}

sealed class TokenKey
{
    public byte[] Bytes { get; } = RandomNumberGenerator.GetBytes(32);
}
