namespace UI;

/// <summary>
/// Requests the fight against <see cref="ArenaGameData.ChallengerBattleInfo"/> and starts it once the server has accepted it and charged
/// the price. Only one request runs at a time.
/// </summary>
sealed class ArenaChallengeStarter(Action onAccepted)
{
    /// <summary>Whether a fight has been accepted and the player is on the way to the field. Further requests are ignored.</summary>
    bool isAccepted;

    static bool IsArenaOpen => PopupManager.I.Requests.Any(open => open.ClassType == typeof(UIArenaMain));

    public void Open() => isAccepted = false;

    public void Ask(ArenaPlayerBattleInfo opponent)
    {
        if (isAccepted || MessageMgr.IsAnswerPending(typeof(ArenaChallengeAck))) return;

        ArenaGameData.I.ChallengerBattleInfo = opponent;
        ArenaGameData.I.ArenaChallengeReq(answer =>
        {
            // The fight has been paid for. It starts even if the window that requested it has been closed in the meantime, as long as the
            // arena itself is still open.
            isAccepted = answer.err == ErrCodeSuccess && IsArenaOpen;
            if (isAccepted) onAccepted();
        });
    }
}
