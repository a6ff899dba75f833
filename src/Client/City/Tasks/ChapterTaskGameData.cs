namespace Logic;

/// <summary>The tasks of the current chapter and their rewards. Only the server counts what they ask for.</summary>
public sealed class ChapterTaskGameData : SessionIns<ChapterTaskGameData>
{
    const int PVECollectResNum = 505, CostNumGold = 702;

    /// <summary>The kinds of quest whose goal is shown as a short number.</summary>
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

        // The client asks for this by itself, so a refusal is nothing that the player should read.
        MessageMgr.RegisterMsg<AdventureQuestSyncAck>(this, _ => { }, silentRefusal: true);

        EventMgr.RegisterEvent(TEventType.ShowUnLockPanel, OnAnnounced, this);
    }

    /// <summary>Asks for the dragon, too, since the chapter's tasks feed it.</summary>
    public void GetChapterQuestInfo()
    {
        MessageMgr.Send(new QuestInfoReq());
        MessageMgr.Send(new DragonInfoReq());
    }

    public void UnLockChapterQuest() => MessageMgr.Send(new ChapterQuestUnlockReq());

    public void GetChapterQuestReward(int cfgID) => MessageMgr.SendOnce(new ChapterQuestRewardReq { cfgID = cfgID });

    public void GetChapterReward() => MessageMgr.SendOnce(new ChapterRewardReq());

    /// <summary>Stores the server's record. A chapter that is still locked is asked for.</summary>
    public void Take(ChapterQuestInfo chapter)
    {
        mChapterQuestInfo = chapter;
        StayInLastChapter();
        EventMgr.FireEvent(TEventType.ChapterQuestInfo);
        if (!chapter.isUnlock) UnLockChapterQuest();
    }

    /// <summary>Begins the chapter's tasks when the player is told of them.</summary>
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

    /// <summary>Has the pages drawn anew after a refusal, which frees their buttons. Of a paid task the server's notice tells.</summary>
    static void OnChapterQuestRewardAck(ChapterQuestRewardAck answer)
    {
        if (answer.err != ErrCodeSuccess) EventMgr.FireEvent(TEventType.ChapterQuestInfo);
    }

    void OnChapterRewardAck(ChapterRewardAck answer)
    {
        // After the last chapter the server has none to name.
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
        StayInLastChapter();
    }

    /// <summary>A record that is past the last chapter goes back to that one, with everything claimed.</summary>
    void StayInLastChapter()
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
