using Dizi.Game.Sprite.Fight;

namespace Dizi;

/// <summary>
/// Remembers a lost fight until the player wins one of the same kind, so that the level screen can advise him: once after the loss, and
/// once more after a restart of the game.
/// </summary>
public sealed class LossAdvice : SessionIns<LossAdvice>
{
    const string LostKey = "DiziLostLast";

    bool isAdvised;

    /// <summary>What the lost fight was for; NONE without one.</summary>
    static BattleType Lost => (BattleType)GamePlayerPrefs.GetIntByRole(LostKey);

    /// <summary>Called when a fight has been won, lost or given up.</summary>
    public void NoteEnd(BattleType type, bool isWin)
    {
        if (!isWin)
            Remember(type);
        else if (Lost == type)
            Remember(BattleType.NONE);
    }

    /// <summary>Whether to advise the player now. It is said once, so whoever hears yes must do it.</summary>
    public bool TryTake(BattleType type)
    {
        if (Lost != type || isAdvised) return false;

        isAdvised = true;
        return true;
    }

    void Remember(BattleType lost)
    {
        GamePlayerPrefs.SetByRole(LostKey, (int)lost);
        isAdvised = false;
    }
}
