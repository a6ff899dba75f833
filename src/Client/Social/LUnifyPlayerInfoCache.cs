namespace Logic;

[Later("Social")]
public sealed class LUnifyPlayerInfoCache : SessionIns<LUnifyPlayerInfoCache>
{
    public void Init() { }
    public UnifyPlayerInfo? GetUnifyPlayerInfoFromCache(long id, out bool failed) { failed = true; return null; }
    public void GetUnifyPlayerInfosAsync(List<long> ids, Action<List<UnifyPlayerInfo>> callback, bool forceUpdate) => callback([]);
    public void RequestUnifyPlayerInfo(long id, Action<UnifyPlayerInfo> callback, bool forceUpdate, bool isPreUseCache) { }
}
