namespace Logic;

/// <summary>What a task asks for, in words. Its text gets the count, and beside it what that kind of task names.</summary>
public static class QuestWords
{
    public static string Of(CChapterQuest task) => Write(task.QuestDes, task.QuestType, task.Count, task.Params);
    public static string Of(CR8TechLappingTask task) => Write(task.LcDesc, task.QuestType, task.Count, task.Params);

    static string Write(string key, int kind, int count, List<int> parameters) => (kind, parameters) switch
    {
        (201 or 203 or 301 or 407 or 501 or 503, [var level, ..]) => LocalizationMgr.Format(key, count, level),
        (403, [var soldier, ..]) => LocalizationMgr.Format(key, count, SoldierName(soldier)),
        (505 or 702, _) => LocalizationMgr.Format(key, UIStringUtils.ExchangeValue(count)),
        _ => LocalizationMgr.Format(key, count),
    };

    static string SoldierName(int kind) => kind switch
    {
        0 => LocalizationMgr.Get("Soldier_anyone"),
        >= 101 and <= 109 => LocalizationMgr.Get($"Mercenary_tittle_{kind - 100}"),
        1010 or 1011 => LocalizationMgr.Get($"Mercenary_tittle_{kind - 1000}"),
        _ => $"{kind}",
    };
}
