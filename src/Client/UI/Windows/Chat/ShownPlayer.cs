namespace UI;

/// <summary>Whom a row shows. As soon as the row turns to somebody else, it no longer hears of the last one.</summary>
sealed class ShownPlayer(SceneObject row)
{
    int request = BasePlayerInfoCachePool.InvalidResponerID;

    /// <summary>Fills the row with what is known of the player, however old that is, or else when the server has told it.</summary>
    public void Show(long playerId, Action<UnifyPlayerInfo> fill)
    {
        Forget();
        if (SocialContentDisplayProxy.GetUnifyPlayerInfo(playerId) is { } known)
            fill(known);
        else if (playerId > 0)
            ShowAsOfNow(playerId, fill);
    }

    /// <summary>Fills the row at once only with what is known since a moment ago.</summary>
    public void ShowAsOfNow(long playerId, Action<UnifyPlayerInfo> fill)
    {
        Forget();
        request = LUnifyPlayerInfoCache.I.RequestUnifyPlayerInfo(playerId, info =>
        {
            if (info != null && row.Alive != null) fill(info);
        });
    }

    public void Forget() => LUnifyPlayerInfoCache.I.CancelRequest(request);
}
