using Cfg.G;
using Cfg.H;

namespace cspb;

public partial class R8Quest
{
    /// <summary>Null unless it is a main quest.</summary>
    public CChapterQuest? ConfigData => questType == QuestTypeMain ? CH<CChapterQuest>.I(cfgID) : null;
}

public partial class ChapterQuestInfo
{
    /// <summary>The state of the chapter's reward. Set by the client; decoding doesn't change it.</summary>
    public QuestState CurState { get; set; }

    public bool CanRewardChapter => CurState != QuestStateReward
        && chapterQuests.Count > 0
        && chapterQuests.TrueForAll(quest => quest.state != QuestStateGoOn);

    public override string ToString() => $"unlock:{isUnlock} cfgID:{curChapterID}";
}

public static class QuestStates
{
    extension(QuestState)
    {
        /// <summary>The state of a task whose reward can be claimed once it is done.</summary>
        public static QuestState Of(bool isClaimed, bool isDone) =>
            isClaimed ? QuestStateReward
            : isDone ? QuestStateFinish
            : QuestStateGoOn;
    }
}
