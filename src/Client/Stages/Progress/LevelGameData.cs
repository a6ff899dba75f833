namespace Game.Data;

/// <summary>
/// The player's current stage, which unlocks most features. The merge field has similar levels, and every fifth one has a boss. During a
/// visit, it has its own level, so that nothing that happens there affects the stage.
/// </summary>
public sealed class LevelGameData : SessionIns<LevelGameData>
{
    const int BossInterval = CR8Stage.LevelsOfVisit;

    int healthLeft;
    int? visitedLevel;

    /// <summary>Fired with the old and the new stage.</summary>
    public event Action<int, int>? OnCurLevelChanged;

    /// <summary>0 until the server has sent it.</summary>
    public int CurrGameLevel
    {
        get;
        set
        {
            int old = field;
            field = value;
            if (value == old) return;

            OnCurLevelChanged?.Invoke(old, value);
            EventMgr.FireEvent(TEventType.GameLevelChange);
        }
    }

    /// <summary>Whether all stages have been won. The number then keeps increasing, but the last stage is repeated.</summary>
    public bool HasWonAll => CurrGameLevel > TableSet.Current.All<CLevel>()[^1].Id;

    /// <summary>The level on the merge field or, if the player isn't visiting it, the stage.</summary>
    public int FieldLevel
    {
        get => visitedLevel ?? CurrGameLevel;
        private set
        {
            if (visitedLevel == null)
                CurrGameLevel = value;
            else
                visitedLevel = value;
        }
    }

    /// <summary>The level to return to after a defeat. This is the previous one, unless it had a boss, which has been beaten.</summary>
    public int PreGameLevel => IsPreBossGameLevel ? FieldLevel : Math.Max(FieldLevel - 1, 0);

    /// <summary>Whether this is the first level after a boss.</summary>
    public bool IsPreBossGameLevel => FieldLevel != 0 && FieldLevel % BossInterval == 0;

    public bool IsBossGameLevel => (FieldLevel + 1) % BossInterval == 0;

    public bool IsNextBossGameLevel => (FieldLevel + 2) % BossInterval == 0;

    /// <summary>Whether monsters and soldiers use the values in the tables.</summary>
    public bool IsGameLevelUseConfig => true;

    /// <summary>Unused. Reading this resets it to 0.</summary>
    public int CurrLevelHp
    {
        get => healthLeft = 0;
        set => healthLeft = value;
    }

    /// <summary>Whether a victory leads to the next level. Doesn't apply to bosses.</summary>
    public bool CanGoNext { get; set; } = true;

    /// <summary>
    /// Whether the damage of a monster that has arrived ends the level. Always true, since nothing sets <see cref="CurrLevelHp"/>.
    /// </summary>
    public bool IsLevelFail(int atk)
    {
        healthLeft -= atk;
        return healthLeft < 1;
    }

    /// <summary>Moves on to the next level. An offer could skip some, but the table has none that does.</summary>
    public void NextGameLevel()
    {
        var advert = AdEventGameData.I;
        if (advert.Cfg == null) advert.IsJumpLevel = false;

        int levels = advert.IsJumpLevel ? (int)advert.Cfg!.Param1 - 1 : 1;
        FieldLevel += levels;
    }

    public void LastGameLevel() => FieldLevel = PreGameLevel;

    /// <summary>Gives the field its own level until <see cref="LeaveField"/> is called.</summary>
    public void EnterField(int level)
    {
        visitedLevel = level;
        CanGoNext = true;
    }

    public void LeaveField() => visitedLevel = null;

    /// <summary>Whether the player is at or beyond that stage or, unless <paramref name="forceCurlevel"/> is set, ever was.</summary>
    public bool CanToDoByGameLevel(float level, bool forceCurlevel = false) =>
        CurrGameLevel >= level || (!forceCurlevel && UnLockGameData.I.MaxLevel >= level);
}
