namespace Game.Data;

/// <summary>The stage that the player is about to play, which opens most features. On the board, every fifth stage has a boss.</summary>
public sealed class LevelGameData : SessionIns<LevelGameData>
{
    const int BossEvery = 5;

    int _currLevelHP;

    /// <summary>With the old and the new stage.</summary>
    public event Action<int, int>? OnCurLevelChanged;

    /// <summary>0 until the server has told it.</summary>
    public int CurrGameLevel
    {
        get;
        set
        {
            int old = field;
            field = value;
            if (value != old) OnCurLevelChanged?.Invoke(old, value);
        }
    }

    /// <summary>Where a lost stage sends the player: one back, but never to a boss that is beaten.</summary>
    public int PreGameLevel => IsPreBossGameLevel ? CurrGameLevel : Math.Max(CurrGameLevel - 1, 0);

    /// <summary>The first stage after a boss.</summary>
    public bool IsPreBossGameLevel => CurrGameLevel != 0 && CurrGameLevel % BossEvery == 0;

    public bool IsBossGameLevel => (CurrGameLevel + 1) % BossEvery == 0;

    public bool IsNextBossGameLevel => (CurrGameLevel + 2) % BossEvery == 0;

    /// <summary>Monsters and soldiers take their values from the tables.</summary>
    public bool IsGameLevelUseConfig => true;

    /// <summary>Reading it uses it up, so that the first monster to arrive wins.</summary>
    public int CurrLevelHp
    {
        get => _currLevelHP = 0;
        set => _currLevelHP = value;
    }

    /// <summary>A win leads on to the next stage.</summary>
    public bool CanGoNext { get; set; } = true;

    /// <summary>Takes the blow of a monster that has arrived, and says whether it loses the stage.</summary>
    public bool IsLevelFail(int atk) => (_currLevelHP -= atk) < 1;

    /// <summary>One stage on, or as many as a running advert event lets the player jump.</summary>
    public void NextGameLevel()
    {
        var advert = GameData.I.AdEventData;
        if (advert.Cfg == null) advert.IsJumpLevel = false;
        CurrGameLevel += advert.IsJumpLevel ? (int)advert.Cfg!.Param1 - 1 : 1;
    }

    public void LastGameLevel() => CurrGameLevel = PreGameLevel;

    /// <summary>Whether the player stands at that stage or beyond or, unless <paramref name="forceCurlevel"/>, ever has.</summary>
    public bool CanToDoByGameLevel(float level, bool forceCurlevel = false) =>
        CurrGameLevel >= level || (!forceCurlevel && GameData.I.UnlockData.MaxLevel >= level);
}
