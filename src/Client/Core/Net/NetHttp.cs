namespace Skeln;

/// <summary>Web requests with a simple callback, which gets the body and an error (empty on success).</summary>
public static class NetHttp
{
    public static void Get(string url, Action<string, string>? callback) => RoutineMgr.StartRoutine(SendMsg(url, null, callback));

    public static void Post(string url, Dictionary<string, string> form, Action<string, string>? callback) =>
        RoutineMgr.StartRoutine(SendMsg(url, form, callback));

    static IEnumerator SendMsg(string url, Dictionary<string, string>? form, Action<string, string>? callback)
    {
        var request = form == null ? Web.Get(url) : Web.Post(url, form);
        yield return request;
        callback?.Invoke(request.Result?.Text ?? "", request.Error ?? "");
    }
}
