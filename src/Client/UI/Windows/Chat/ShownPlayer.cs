namespace UI;

/// <summary>
/// The player shown in a row. When the row is reused for someone else, late answers about the previous player are ignored.
/// </summary>
sealed class ShownPlayer(SceneObject row)
{
    int request = BasePlayerInfoCachePool.InvalidResponerID;

    /// <summary>Fills the row with cached data, no matter how old, or else as soon as the server has sent it.</summary>
    public void Show(long playerId, Action<UnifyPlayerInfo> fill)
    {
        CancelRequest();
        if (SocialContentDisplayProxy.GetUnifyPlayerInfo(playerId) is { } cached)
            fill(cached);
        else if (playerId > 0)
            ShowLatest(playerId, fill);
    }

    /// <summary>Like <see cref="Show"/>, but only uses cached data that is less than a minute old.</summary>
    public void ShowLatest(long playerId, Action<UnifyPlayerInfo> fill)
    {
        CancelRequest();
        request = LUnifyPlayerInfoCache.I.RequestUnifyPlayerInfo(playerId, info =>
        {
            if (info != null && row.Alive != null) fill(info);
        });
    }

    public void CancelRequest() => LUnifyPlayerInfoCache.I.CancelRequest(request);
}
