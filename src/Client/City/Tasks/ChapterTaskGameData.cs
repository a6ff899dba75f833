namespace Logic;

/// <summary>The tasks of the current chapter and their rewards. Progress is only counted by the server.</summary>
public sealed class ChapterTaskGameData : SessionIns<ChapterTaskGameData>
{
    const int PVECollectResNum = 505, CostNumGold = 702;

    /// <summary>Types of quests whose goal is abbreviated.</summary>
    public static IReadOnlyList<int> QuestDisplayConfigTypes { get; } = [PVECollectResNum, CostNumGold];

    public ChapterQuestInfo mChapterQuestInfo { get; private set; } = new() { curChapterID = 1 };

    public void InitData()
    {
        GetChapterQuestInfo();
        RegisterMsg();
    }

    public void RegisterMsg()
    {
        MessageMgr.RegisterMsg<ChapterQuestUnlockAck>(this, OnChapterQuestUnlockAck, silentRefusal: true);
        MessageMgr.RegisterMsg<ChapterQuestRewardAck>(this, OnChapterQuestRewardAck, silentRefusal: true);
        MessageMgr.RegisterMsg<ChapterRewardAck>(this, OnChapterRewardAck, silentRefusal: true);

        // The client sends this request on its own, so a refusal shouldn't be shown to the player.
        MessageMgr.RegisterMsg<AdventureQuestSyncAck>(this, _ => { }, silentRefusal: true);

        EventMgr.RegisterEvent(TEventType.ShowUnLockPanel, OnAnnounced, this);
    }

    /// <summary>Also requests the dragon's data.</summary>
    public void GetChapterQuestInfo()
    {
        MessageMgr.Send(new QuestInfoReq());
        MessageMgr.Send(new DragonInfoReq());
    }

    public void UnLockChapterQuest() => MessageMgr.Send(new ChapterQuestUnlockReq());

    public void GetChapterQuestReward(int cfgID) => MessageMgr.SendOnce(new ChapterQuestRewardReq { cfgID = cfgID });

    public void GetChapterReward() => MessageMgr.SendOnce(new ChapterRewardReq());

    /// <summary>Stores the server's record. If the chapter is still locked, requests to unlock it.</summary>
    public void Take(ChapterQuestInfo chapter)
    {
        mChapterQuestInfo = chapter;
        ClampToLastChapter();
        EventMgr.FireEvent(TEventType.ChapterQuestInfo);
        if (!chapter.isUnlock) UnLockChapterQuest();
    }

    /// <summary>Requests the chapter's tasks when they are announced to the player.</summary>
    void OnAnnounced(UnLockType feature)
    {
        if (feature == UnLockType.chapterQuest) UnLockChapterQuest();
    }

    void OnChapterQuestUnlockAck(ChapterQuestUnlockAck answer)
    {
        if (answer is not { err: ErrCodeSuccess, chapterID: >= 1 }) return;

        mChapterQuestInfo.isUnlock = true;
        Begin(answer.chapterID, answer.chapterQuests);
        EventMgr.FireEvent(TEventType.ChapterQuestInfo);
    }

    /// <summary>
    /// Redraws the pages after a refusal, which enables their buttons again. After a success, the server's notice does that.
    /// </summary>
    static void OnChapterQuestRewardAck(ChapterQuestRewardAck answer)
    {
        if (answer.err != ErrCodeSuccess) EventMgr.FireEvent(TEventType.ChapterQuestInfo);
    }

    void OnChapterRewardAck(ChapterRewardAck answer)
    {
        // After the last chapter, a server may answer without a new one.
        if (answer is { err: ErrCodeSuccess, chapterID: >= 1 })
            Begin(answer.chapterID, answer.chapterQuests);
        else if (mChapterQuestInfo.curChapterID == TableSet.Current.All<CChapterReward>().Count)
            Begin(mChapterQuestInfo.curChapterID + 1, []);
        else
            return;

        UIHelper.FlyItems(CH<CReward>.I(RewardConst.Chapter)?.Rewards() ?? []);
        EventMgr.FireEvent(TEventType.ChapterReward, mChapterQuestInfo);
    }

    void Begin(int chapterId, List<R8Quest> quests)
    {
        mChapterQuestInfo.curChapterID = chapterId;
        mChapterQuestInfo.chapterQuests = quests;
        ClampToLastChapter();
    }

    /// <summary>If the record is past the last chapter, returns to that chapter, with everything claimed.</summary>
    void ClampToLastChapter()
    {
        if (TableSet.Current.All<CChapterReward>() is not [.., var last] || mChapterQuestInfo.curChapterID <= last.Id) return;

        var tasks = TableSet.Current.All<CChapterQuest>().Where(task => task.ChapterID == last.Id);
        mChapterQuestInfo.curChapterID = last.Id;
        mChapterQuestInfo.CurState = QuestStateReward;
        mChapterQuestInfo.chapterQuests = [.. tasks.Select(Claimed)];
    }

    static R8Quest Claimed(CChapterQuest row) =>
        new() { cfgID = row.Id, questType = QuestTypeMain, status = row.Count, state = QuestStateReward };
}
