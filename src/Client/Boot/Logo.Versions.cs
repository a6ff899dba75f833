using Game.Utils;

namespace Script.Logo;

public sealed partial class Logo
{
    /// <summary>This client is too old to go on.</summary>
    public bool IsNeedVerForceUpdate { get; private set; }

    Task InitVerRes()
    {
        IsNeedVerForceUpdate = VerForceUpdateUtils.IsNeedForceVerUpdate(false);
        if (IsNeedVerForceUpdate) VerForceUpdateUtils.ShowVerUpdatePanel();
        return Task.CompletedTask;
    }
}
