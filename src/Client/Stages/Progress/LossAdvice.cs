using Dizi.Game.Sprite.Fight;

namespace Dizi;

/// <summary>
/// Remembers the type of the last lost fight until the player wins one of that type, so that the stage's screen can give advice: once after
/// the defeat, and again after each login.
/// </summary>
public sealed class LossAdvice : SessionIns<LossAdvice>
{
    const string LostKey = "DiziLostLast";

    bool hasAdvised;

    /// <summary>Whether the last lost fight has yet to be followed by a victory of the same type.</summary>
    public static bool HasLost => Lost != BattleType.NONE;

    /// <summary>Type of the lost fight; NONE if there is none.</summary>
    static BattleType Lost => (BattleType)GamePlayerPrefs.GetIntByRole(LostKey);

    /// <summary>Called when a stage's fight has been won, lost or given up.</summary>
    public void RecordResult(BattleType type, bool isWin)
    {
        if (!isWin)
            StoreLoss(type);
        else if (Lost == type)
            StoreLoss(BattleType.NONE);
    }

    /// <summary>Returns whether to give advice now. This is only true once, so the caller must then do it.</summary>
    public bool TryConsume(BattleType type)
    {
        if (Lost != type || hasAdvised) return false;

        hasAdvised = true;
        return true;
    }

    void StoreLoss(BattleType lost)
    {
        GamePlayerPrefs.SetByRole(LostKey, (int)lost);
        hasAdvised = false;
    }
}
