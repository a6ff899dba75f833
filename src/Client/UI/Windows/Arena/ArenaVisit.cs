namespace UI;

/// <summary>Requests and shows a ranked player's defence. Only one request runs at a time.</summary>
sealed class ArenaVisit
{
    RankItem? asked;

    /// <summary>Whether the player has neither gone elsewhere nor opened another popup since the request.</summary>
    Func<bool> isStillOnTop = () => true;

    public void Subscribe(object owner)
    {
        asked = null;
        MessageMgr.RegisterMsg<ArenaDefenseFormationAck>(owner, OnDefenseReceived);
        MessageMgr.RegisterMsg<ArenaDataNtf>(owner, _ => asked = null);
    }

    public void Ask(RankItem player)
    {
        if (asked != null) return;

        asked = player;
        isStillOnTop = MainTabs.Watch();
        MessageMgr.Send(new ArenaDefenseFormationReq { id = player.ID });
    }

    /// <summary>Shows the requested player. An answer for any other player is ignored, but still allows the next request.</summary>
    void OnDefenseReceived(ArenaDefenseFormationAck answer)
    {
        var player = asked;
        asked = null;
        if (player?.ID == answer.id && answer.err == ErrCodeSuccess && isStillOnTop())
            PopupManager.I.ShowDialog<UIArenaPlayerInfo>(new UIArenaPlayerInfoData { rankItem = player, formationInfo = answer });
    }
}
