using Plorn;

namespace Skeln;

/// <summary>Firebase messaging, which exists on phones only: its start reports that, and no token or message ever comes.</summary>
public sealed class FirebasePushProxy(SDKPush.Mode mode) : Plorn.Push.Proxy(mode)
{
    public override void Init(SDKPush.InitCallBack? cb, string key, string secret, bool debugMode) => cb?.Invoke(SDKPush.ResultCode.Error, "UnavailableOther", null);
}
