namespace Logic;

[Later("Social")]
public sealed class LUnifyPlayerInfoCache : Ins<LUnifyPlayerInfoCache>
{
    public void Init() { }
    public void DeInit() { }
    public void RequestUnifyPlayerInfo(long id, Action<UnifyPlayerInfo> callback, bool forceUpdate, bool isPreUseCache) { }
}
