namespace Logic;

/// <summary>Texts that describe tasks. They contain the count and, for some types of tasks, a soldier or a level.</summary>
public static class QuestTexts
{
    /// <summary>Type of task whose text names a soldier.</summary>
    const int SoldierQuestType = 403;

    /// <summary>Types of tasks whose text contains a level.</summary>
    static readonly int[] levelQuestTypes = [201, 203, 301, 407, 501, 503];

    public static string Of(CChapterQuest task) => Write(task.QuestDes, task.QuestType, task.Count, task.Params);
    public static string Of(CR8TechLappingTask task) => Write(task.LcDesc, task.QuestType, task.Count, task.Params);

    static string Write(string key, int kind, int count, List<int> parameters)
    {
        if (ChapterTaskGameData.QuestDisplayConfigTypes.Contains(kind))
            return LocalizationMgr.Format(key, UIStringUtils.ExchangeValue(count));

        return parameters switch
        {
            [var soldier, ..] when kind == SoldierQuestType => LocalizationMgr.Format(key, count, SoldierName(soldier)),
            [var level, ..] when levelQuestTypes.Contains(kind) => LocalizationMgr.Format(key, count, level),
            _ => LocalizationMgr.Format(key, count),
        };
    }

    static string SoldierName(int kind) => kind switch
    {
        0 => LocalizationMgr.Get("Soldier_anyone"),
        >= 101 and <= 109 => LocalizationMgr.Get($"Mercenary_tittle_{kind - 100}"),
        1010 or 1011 => LocalizationMgr.Get($"Mercenary_tittle_{kind - 1000}"),
        _ => $"{kind}",
    };
}
