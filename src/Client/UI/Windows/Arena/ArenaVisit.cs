namespace UI;

/// <summary>Asks how somebody in the ranking defends himself, and shows it. One question at a time.</summary>
sealed class ArenaVisit
{
    RankItem? asked;

    /// <summary>Whether no other window has been opened since.</summary>
    Func<bool> isStillThere = () => true;

    public void Listen(object owner)
    {
        asked = null;
        MessageMgr.RegisterMsg<ArenaDefenseFormationAck>(owner, OnAnswer);
        MessageMgr.RegisterMsg<ArenaDataNtf>(owner, _ => asked = null);
    }

    public void Ask(RankItem player)
    {
        if (asked != null) return;

        asked = player;
        isStillThere = MainTabs.Watch();
        MessageMgr.Send(new ArenaDefenseFormationReq { id = player.ID });
    }

    /// <summary>Shows the player who was asked about. An answer about anybody else is dropped, but allows the next question, too.</summary>
    void OnAnswer(ArenaDefenseFormationAck answer)
    {
        var player = asked;
        asked = null;
        if (player?.ID == answer.id && answer.err == ErrCodeSuccess && isStillThere())
            PopupManager.I.ShowDialog<UIArenaPlayerInfo>(new UIArenaPlayerInfoData { rankItem = player, formationInfo = answer });
    }
}
