namespace cspb;

/// <summary>The texts and the order of quests, and the end of the chapters.</summary>
public static class QuestMembers
{
    extension(QuestState state)
    {
        /// <summary>In a list, what can be claimed comes first, and what was claimed last.</summary>
        public int Order => state switch { QuestStateFinish => 0, QuestStateGoOn => 1, _ => 2 };
    }

    extension(R8Quest quest)
    {
        /// <summary>Opens the screen where the quest is done.</summary>
        public void TaskGoTo() => TaskUtils.GoTo(quest.ConfigData);

        /// <summary>Empty for all but main quests.</summary>
        public string GetDes() => quest.ConfigData is { } row ? QuestWords.Of(row) : "";
    }

    extension(ChapterQuestInfo chapter)
    {
        /// <summary>
        /// The chapter's row. Past the last chapter, reading it turns the record into that chapter with everything claimed.
        /// </summary>
        public CChapterReward? Config
        {
            get
            {
                if (CH<CChapterReward>.I(chapter.curChapterID) is { } row) return row;
                if (TableSet.Current.All<CChapterReward>() is not [.., var last] || last.Id >= chapter.curChapterID) return null;

                EndWith(chapter, last);
                return last;
            }
        }
    }

    /// <summary>Turns the record into the last chapter, of which everything was claimed.</summary>
    static void EndWith(ChapterQuestInfo chapter, CChapterReward last)
    {
        var quests = TableSet.Current.All<CChapterQuest>().Where(quest => quest.ChapterID == last.Id);
        chapter.curChapterID = last.Id;
        chapter.CurState = QuestStateReward;
        chapter.chapterQuests.Clear();
        chapter.chapterQuests.AddRange(quests.Select(Claimed));
        EventMgr.FireEvent(TEventType.ChapterReward, chapter);
    }

    static R8Quest Claimed(CChapterQuest row) =>
        new() { cfgID = row.Id, questType = QuestTypeMain, status = row.Count, state = QuestStateReward };
}
