namespace cspb;

/// <summary>The texts and the order of quests, and the row of a chapter.</summary>
public static class QuestExtensions
{
    extension(QuestState state)
    {
        /// <summary>Position in a list: quests to claim come first, claimed quests last.</summary>
        public int Order => state switch { QuestStateFinish => 0, QuestStateGoOn => 1, _ => 2 };
    }

    extension(R8Quest quest)
    {
        /// <summary>Opens the screen where the quest can be completed.</summary>
        public void TaskGoTo() => TaskUtils.GoTo(quest.ConfigData);

        /// <summary>The quest's text; empty unless it is a main quest.</summary>
        public string GetDes() => quest.ConfigData is { } row ? QuestTexts.Of(row) : "";

        public long Goal => quest.ConfigData?.Count ?? 0;

        /// <summary>Progress towards the goal. Never exceeds the goal, and equals it once the task is done.</summary>
        public long Progress => quest.state == QuestStateGoOn ? Math.Min(quest.status, quest.Goal) : quest.Goal;

        /// <summary>The progress as text, for example "3/10". Some types of quests have an abbreviated goal.</summary>
        public string ProgressText
        {
            get
            {
                bool isShort = ChapterTaskGameData.QuestDisplayConfigTypes.Contains(quest.ConfigData?.QuestType ?? 0);
                return ColorText.OfProgress(quest.Progress, quest.Goal, isShort ? UIStringUtils.ExchangeValue(quest.Goal) : null);
            }
        }
    }

    extension(ChapterQuestInfo chapter)
    {
        public CChapterReward? Config => CH<CChapterReward>.I(chapter.curChapterID);
    }
}
