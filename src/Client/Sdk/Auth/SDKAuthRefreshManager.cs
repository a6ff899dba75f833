namespace Plorn;

/// <summary>Renews the tokens of the account and the character every hour. If that fails, it tries again after another hour.</summary>
public sealed class SDKAuthRefreshManager
{
    /// <summary>In milliseconds.</summary>
    const int refreshInterval = 3_600_000;

    readonly Repeater refreshTokenTimer = new(refreshInterval, RefreshAccountToken);

    public static SDKAuthRefreshManager Instance { get; } = new();

    public void Init()
    {
        refreshTokenTimer.Start();
        V3SDKManager.Instance.RegisterEvent("OnApplicationQuit", _ => Stop(), this);
    }

    public void Stop() => refreshTokenTimer.Stop();

    static async void RefreshAccountToken()
    {
        var account = V3SDKManager.Instance.AuthResultInfo;
        var answer = await SDKCore.SendAsAccount(
            Names.ServerName.Auth, "/refresh/token", SDKCore.Method.Get, new() { ["scopes"] = SDKAuthImplement.Instance.Scope });
        LogUtil.Log($"RefreshAccountTokenCallback success:{answer.Success}, message:{answer.Message}");
        if (!answer.Success || account != V3SDKManager.Instance.AuthResultInfo) return;

        if (answer.Members?.Text("jwt") is { Length: > 0 } token) account.jwt = token;
        if (long.TryParse(answer.Members?.Text("expire_at"), out long expiry)) account.expire_at = expiry;
        await RefreshCharacterToken(account);
    }

    static async Task RefreshCharacterToken(SDKAuthResultInfo account)
    {
        string characterId = V3SDKManager.Instance.CharacterInfo.CharacterId;
        if (account.expire_at <= GameTime.Time / 1000)
            Log.Error($"Account token expire_at {account.expire_at}!");
        else if (characterId == "")
            Log.Error("characterId is empty!");
        else
            await SDKAuth.AuthorizeCharacter(characterId);
    }
}
