namespace Game.Data;

/// <summary>
/// The stage that the player is about to play, which opens most features. The field has levels like them, and every fifth has a boss;
/// during a visit it counts its own, so that nothing that happens there moves the stage.
/// </summary>
public sealed class LevelGameData : SessionIns<LevelGameData>
{
    const int BossEvery = CR8Stage.LevelsOfVisit;

    int healthLeft;
    int? visitedLevel;

    /// <summary>Gives the old and the new stage.</summary>
    public event Action<int, int>? OnCurLevelChanged;

    /// <summary>0 until the server has told it.</summary>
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

    /// <summary>The number goes on past the last stage, which is then fought again.</summary>
    public bool HasWonAll => CurrGameLevel > TableSet.Current.All<CLevel>()[^1].Id;

    /// <summary>The level that is played in the field; outside of a visit the stage.</summary>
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

    /// <summary>Where a lost level sends the player: one back, but never to a boss that is beaten.</summary>
    public int PreGameLevel => IsPreBossGameLevel ? FieldLevel : Math.Max(FieldLevel - 1, 0);

    /// <summary>The first level after a boss.</summary>
    public bool IsPreBossGameLevel => FieldLevel != 0 && FieldLevel % BossEvery == 0;

    public bool IsBossGameLevel => (FieldLevel + 1) % BossEvery == 0;

    public bool IsNextBossGameLevel => (FieldLevel + 2) % BossEvery == 0;

    /// <summary>Monsters and soldiers take their values from the tables.</summary>
    public bool IsGameLevelUseConfig => true;

    /// <summary>Reading it uses it up, so that the first monster to arrive wins.</summary>
    public int CurrLevelHp
    {
        get => healthLeft = 0;
        set => healthLeft = value;
    }

    /// <summary>A win leads on to the next level.</summary>
    public bool CanGoNext { get; set; } = true;

    /// <summary>Takes the blow of a monster that has arrived, and says whether that loses the level.</summary>
    public bool IsLevelFail(int atk)
    {
        healthLeft -= atk;
        return healthLeft < 1;
    }

    /// <summary>Goes on by one level, or by as many as a running advert event lets the player jump.</summary>
    public void NextGameLevel()
    {
        var advert = AdEventGameData.I;
        if (advert.Cfg == null) advert.IsJumpLevel = false;

        int levels = advert.IsJumpLevel ? (int)advert.Cfg!.Param1 - 1 : 1;
        FieldLevel += levels;
    }

    public void LastGameLevel() => FieldLevel = PreGameLevel;

    /// <summary>Lets the field count its own levels until <see cref="LeaveField"/>.</summary>
    public void EnterField(int level)
    {
        visitedLevel = level;
        CanGoNext = true;
    }

    public void LeaveField() => visitedLevel = null;

    /// <summary>Whether the player stands at that stage or beyond or, unless <paramref name="forceCurlevel"/>, ever has.</summary>
    public bool CanToDoByGameLevel(float level, bool forceCurlevel = false) =>
        CurrGameLevel >= level || (!forceCurlevel && UnLockGameData.I.MaxLevel >= level);
}
