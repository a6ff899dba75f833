namespace Logic;

/// <summary>Requests the public profiles of players, and caches them for a minute.</summary>
public sealed class LUnifyPlayerInfoCache : SessionIns<LUnifyPlayerInfoCache>
{
    /// <summary>Timeout for a request for several players, in milliseconds.</summary>
    const int MaxWaitTime = 2000;

    /// <summary>Events after which the player's own profile is outdated.</summary>
    static readonly TEventType[] ownChanges =
    [
        TEventType.PlayerChangeName, TEventType.PlayerChangeAvatar, TEventType.PlayerChangeCustomHeadIcon, TEventType.PlayerChangeFrame,
        TEventType.PlayerChangeBiography, TEventType.AllianceJoining, TEventType.AllianceExiting,
    ];

    readonly UnifyPlayerInfoCachePool pool = new();

    /// <summary>Also called after a reconnect.</summary>
    public void Init()
    {
        pool.Init();
        foreach (var change in ownChanges)
            EventMgr.RegisterEvent(change, () => pool.Invalidate(LPlayer.I.PlayerID), this);
    }

    /// <inheritdoc cref="BasePlayerInfoCachePool.RequestInfo"/>
    public int RequestUnifyPlayerInfo(
        long playerID, Action<UnifyPlayerInfo?>? callback, bool forceUpdate = false, bool isPreUseCache = false)
    {
        int responder = pool.RequestInfo<UnifyPlayerInfo>(playerID, info => callback?.Invoke(info), forceUpdate, isPreUseCache);
        pool.RequestThrottled();
        return responder;
    }

    public void CancelRequest(int responderID) => pool.CancelResponder(responderID, BasePlayerInfoCachePool.InvalidPlayerID);

    /// <summary>Calls back once, either with all profiles or with those that have arrived before the timeout.</summary>
    public void GetUnifyPlayerInfosAsync(
        IReadOnlyCollection<long>? playerIDs, Action<List<UnifyPlayerInfo?>>? callback, bool forceUpdate = false)
    {
        if (playerIDs != null)
            RoutineMgr.StartRoutine(DoGetUnifyPlayerInfosAsync(playerIDs, callback, forceUpdate));
    }

    /// <inheritdoc cref="BasePlayerInfoCachePool.GetCacheInfo"/>
    public UnifyPlayerInfo? GetUnifyPlayerInfoFromCache(long playerID, out bool requestFailed) =>
        pool.GetCacheInfo<UnifyPlayerInfo>(playerID, out requestFailed);

    /// <summary>Removes a player from the cache if the cached profile contains a different alliance.</summary>
    /// <param name="unionID">The player's current alliance; 0 for none.</param>
    public void TryUpdateAliiain(long playerID, long unionID)
    {
        if (GetUnifyPlayerInfoFromCache(playerID, out _)?.unionID != unionID)
            pool.Invalidate(playerID);
    }

    protected override void OnSessionEnd() => pool.DeInit();

    IEnumerator DoGetUnifyPlayerInfosAsync(IReadOnlyCollection<long> playerIDs, Action<List<UnifyPlayerInfo?>>? callback, bool forceUpdate)
    {
        long start = GameTime.Time;
        List<UnifyPlayerInfo?> found = [];
        foreach (long id in playerIDs)
            pool.RequestInfo<UnifyPlayerInfo>(id, found.Add, forceUpdate);
        pool.RequestThrottled();

        while (found.Count < playerIDs.Count && GameTime.Time - start < MaxWaitTime) yield return null;

        // Return a copy, since late answers are still added to the list.
        callback?.Invoke([.. found]);
    }
}
