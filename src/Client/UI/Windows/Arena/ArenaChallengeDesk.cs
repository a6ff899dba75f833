namespace UI;

/// <summary>
/// Asks the server for the fight against <see cref="ArenaGameData.ChallengerBattleInfo"/>, and begins it when that has accepted and taken
/// the price. One request at a time.
/// </summary>
sealed class ArenaChallengeDesk(Action onAccepted)
{
    /// <summary>The player is on his way to the field: nothing more is asked from here.</summary>
    bool isAccepted;

    static bool IsArenaOpen => PopupManager.I.Requests.Any(open => open.ClassType == typeof(UIArenaMain));

    public void Open() => isAccepted = false;

    public void Ask(ArenaPlayerBattleInfo opponent)
    {
        if (isAccepted || MessageMgr.Owes(typeof(ArenaChallengeAck))) return;

        ArenaGameData.I.ChallengerBattleInfo = opponent;
        ArenaGameData.I.ArenaChallengeReq(answer =>
        {
            // The fight has been paid for, so it begins also when the window from which it was asked for is closed by now.
            isAccepted = answer.err == ErrCodeSuccess && IsArenaOpen;
            if (isAccepted) onAccepted();
        });
    }
}
