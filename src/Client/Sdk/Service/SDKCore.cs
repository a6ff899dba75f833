using Values = System.Collections.Generic.Dictionary<string, object?>;

namespace Plorn;

/// <summary>Sends requests to the services. Adds the client id and, if required, the token of the account or character.</summary>
public static class SDKCore
{
    public enum Method { Get, Head, Post, Put, Delete, Patch, Merge, Options }

    public const string JWTTokenKey = "Authorization";

    public static string CreateJWTToken(string token) => $"Bearer {token}";

    public static void PlornResuest(
        Names.ServerName Name, string Path, Method NameMethod, Values? Param, Http2.RequestCallBack? CallBack, Values? Header = null) =>
        Send(Name, Path, NameMethod, Param, Header).Report(CallBack);

    public static void PlornAccountRequest(
        Names.ServerName Name, string Path, Method NameMethod, Values? Param, Http2.RequestCallBack? CallBack, Values? Header = null) =>
        SendAsAccount(Name, Path, NameMethod, Param, Header).Report(CallBack);

    public static void PlornCharacterRequest(
        Names.ServerName Name, string Path, Method NameMethod, Values? Param, Http2.RequestCallBack? CallBack, Values? Header = null) =>
        SendAsCharacter(Name, Path, NameMethod, Param, Header).Report(CallBack);

    /// <summary>Like <see cref="PlornCharacterRequest"/>, but removes an "access_token" from the parameters.</summary>
    public static void Request(
        Names.ServerName Name, string Path, Method NameMethod, Values? Param, Http2.RequestCallBack? CallBack, Values? Header = null)
    {
        Param?.Remove("access_token");
        PlornCharacterRequest(Name, Path, NameMethod, Param, CallBack, Header);
    }

    /// <summary>Fails immediately if no account is signed in.</summary>
    public static Task<HttpAnswer> SendAsAccount(
        Names.ServerName service, string path, Method method, Values? param = null, Values? header = null)
    {
        return SendWithTokenRenewal(SendNow, SDKAuth.SignInAgain);

        Task<HttpAnswer> SendNow() => V3SDKManager.Instance.AccountToken is { Length: > 0 } token
            ? Send(service, path, method, param, WithBearerToken(token, header))
            : Task.FromResult(new HttpAnswer(Success: false, "error : Authorization V3SDKManager.Instance.AccountToken is null!"));
    }

    /// <summary>Fails immediately if no character is authorized.</summary>
    public static Task<HttpAnswer> SendAsCharacter(
        Names.ServerName service, string path, Method method, Values? param = null, Values? header = null)
    {
        return SendWithTokenRenewal(SendNow, () => SDKAuth.AuthorizeCharacter(V3SDKManager.Instance.CharacterInfo.CharacterId));

        Task<HttpAnswer> SendNow() => GlobalUtil.sCharacterJwtToken is { Length: > 0 } token
            ? Send(service, path, method, param, WithBearerToken(token, header))
            : Task.FromResult(new HttpAnswer(Success: false, "error : Authorization GlobalUtil.sCharacterJwtToken is null! "));
    }

    /// <summary>Renews an expired token and tries again. The hourly renewal doesn't run while the machine sleeps.</summary>
    static async Task<HttpAnswer> SendWithTokenRenewal(Func<Task<HttpAnswer>> send, Func<Task> renewToken)
    {
        var answer = await send();
        if (!answer.IsTokenRefused) return answer;

        await renewToken();
        return await send();
    }

    /// <summary>Sends the parameters in the query for GET, in the query and the form for DELETE, and otherwise in the form.</summary>
    public static Task<HttpAnswer> Send(Names.ServerName service, string path, Method method, Values? param = null, Values? header = null)
    {
        var fields = AsTexts(param);
        fields["client_id"] = V3SDKManager.Instance.appInfo.ClientId;
        var query = method is Method.Get or Method.Delete ? fields : fields.Where(field => field.Key == "client_id");

        string address = Names.SharedInstance.GetServerUrl(service) + path;
        char joint = path.Contains('?') ? '&' : '?';
        var pairs = query.Select(field => $"{Uri.EscapeDataString(field.Key)}={Uri.EscapeDataString(field.Value)}");
        var call = new HttpCall($"{address}{joint}{string.Join('&', pairs)}", service, (HTTPMethods)method)
        {
            Form = method == Method.Get ? null : fields,
            Headers = AsTexts(header),
        };
        return call.Send();
    }

    internal static Values WithBearerToken(string token, Values? header = null) =>
        new(header ?? []) { [JWTTokenKey] = CreateJWTToken(token) };

    static Dictionary<string, string> AsTexts(Values? values) =>
        values?.ToDictionary(entry => entry.Key, entry => Convert.ToString(entry.Value) ?? "") ?? [];
}
