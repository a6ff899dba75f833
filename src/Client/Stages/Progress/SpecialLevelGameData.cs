namespace Game.Data;

/// <summary>The player's progress in the chapters of special levels, as sent by the server.</summary>
public sealed class SpecialLevelGameData : Dizi.Game.Data.KillRewards<SpecialLevelGameData>
{
    /// <summary>The id of a level is its chapter times this, plus its number.</summary>
    internal const int ChapterFactor = 1000;

    SpecialProcess progress = new();

    public int OpenID => progress.openID;

    /// <summary>Server time in seconds.</summary>
    public long OpenTime => progress.UnlockTime;

    public SpecialAdvState CurrChapterState => progress.claimStatus;
    public int CurrChapterID => progress.chapterID;
    public int CurrChapterType => CH<CLevelSpecialChapter>.I(CurrChapterID)?.Type ?? 0;
    public int CurrChapterMaxLevel { get; private set; }

    /// <summary>Number of levels in the chapter that have been won.</summary>
    public int CurrPassLevel => progress.maxStage;

    /// <summary>Number of the next level, starting with 1. Stays at the last level when all have been won.</summary>
    public int CurrLevel => Math.Min(CurrPassLevel + 1, CurrChapterMaxLevel);

    public int CurrLevelID => CurrChapterID * ChapterFactor + CurrLevel;
    public int NextLevel => Math.Min(CurrLevel + 1, CurrChapterMaxLevel);

    public void Init()
    {
        MessageMgr.RegisterMsg<AdventureSpecialNtf>(this, notice => UpdateSpecialProcess(notice.SpecialAdv));
        MessageMgr.RegisterMsg<AdventureSpecialGetRewardAck>(this, OnRewardClaimed);
    }

    /// <summary>The series that follows this one; 0 for none.</summary>
    public int NextChapterType()
    {
        int last = TableSet.Current.All<CLevelSpecialOpen>().Count;
        return CurrChapterType >= 1 && CurrChapterType < last ? CurrChapterType + 1 : 0;
    }

    public void UpdateSpecialProcess(SpecialProcess? process)
    {
        if (process is null) return;

        progress = process;
        CurrChapterMaxLevel = TableSet.Current.All<CLevelSpecialCustom>().Count(level => level.ChapterId == CurrChapterID);
        EventMgr.FireEvent(TEventType.LevelSpecialChange);
    }

    /// <summary>
    /// Called when a level is won. The server's answer comes a little later, and the player may be at the next level by then.
    /// </summary>
    public void Pass()
    {
        progress.maxStage++;
        if (progress.maxStage >= CurrChapterMaxLevel) progress.claimStatus = SpecialAdvStateClaim;
    }

    /// <summary>Claims the chapter's reward, if it is due.</summary>
    public void AdventureSpecialGetRewardReq()
    {
        if (CurrChapterState == SpecialAdvStateClaim)
            MessageMgr.SendOnce(new AdventureSpecialGetRewardReq());
    }

    protected override Loot ReadLoot() => CH<CLevelSpecialCustom>.I(CurrLevelID) is { } row ? new(row.LootArmy, row.LootHero) : new([], []);

    /// <summary>Shows the reward, even if the player has left the chapters before the answer arrived.</summary>
    void OnRewardClaimed(AdventureSpecialGetRewardAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        UpdateSpecialProcess(answer.SpecialAdv);
        EventMgr.FireEvent(TEventType.LevelSpecialReward, answer.rewards);
        PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = answer.rewards });
    }
}
