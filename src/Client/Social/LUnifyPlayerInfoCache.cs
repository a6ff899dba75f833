namespace Logic;

[Later("Social")]
public sealed class LUnifyPlayerInfoCache : SessionIns<LUnifyPlayerInfoCache>
{
    public void Init() { }
    public void RequestUnifyPlayerInfo(long id, Action<UnifyPlayerInfo> callback, bool forceUpdate, bool isPreUseCache) { }
}
