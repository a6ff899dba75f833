using static cspb.SelfProcessTp;
using BuildingTechData = Dizi.Game.Data.BuildingTechData;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Logic;

/// <summary>
/// Creates short reminders for the progress banner when something has happened to the player. Reminders with missing arguments or rows are
/// dropped.
/// </summary>
public sealed class PlayerProgressMgr : SessionIns<PlayerProgressMgr>
{
    static EraInfo? Era => TaskGameData.I.EraTaskData;

    public void Init()
    {
        MessageMgr.RegisterMsg<SelfProcessNtf>(this, OnSelfProcessNtf);
        EventMgr.RegisterEvent(TEventType.TechTimeOver, OnTechComplete, this);
        EventMgr.RegisterEvent(TEventType.QuestChangeNtfCfg, OnDailyQuest, this);
        EventMgr.RegisterEvent(TEventType.EraTaskAckCfg, OnEraTaskFinish, this);
    }

    /// <summary>Whether the player has reached the stage or era that the reminder's row requires.</summary>
    public static bool cheeckCondition(int id) => CH<CReminderTips>.I(id)?.Condition switch
    {
        null => false,
        [1, var stage, ..] => LevelGameData.I.CurrGameLevel >= stage,
        [2, var era, ..] => (Era?.curID ?? 0) >= era,
        _ => true,
    };

    /// <summary>Announces a reminder with a count.</summary>
    public static void CreateDataSate1(int id, string des, int num) => Announce(id, des, num: num);

    /// <summary>Announces a reminder with a place on the map.</summary>
    public static void CreateDataSate2(int id, string des, int x, int y) => Announce(id, des, x, y);

    /// <summary>Announces a reminder that only consists of text.</summary>
    public static void CreateDataSate3(int id, string des) => Announce(id, des);

    static void OnSelfProcessNtf(SelfProcessNtf notice)
    {
        switch (notice.tp, notice.args)
        {
            case (SelfProc_SlgCamp, _):
                Remind(notice.tp, "");
                break;
            case (SelfProc_Reforce or SelfProc_BeAttackWarn, [var text, ..]):
                Remind(notice.tp, text);
                break;
            case (SelfProc_LineGatherOver or SelfProc_LineBattleOver, [var lineup, .. var gains]):
                RemindOfLineUp(notice.tp, lineup, gains);
                break;
            case (SelfProc_UnionLand, [var territory, var x, var y, ..]):
                OnUnionLand(territory, x, y);
                break;
        }
    }

    static void RemindOfLineUp(SelfProcessTp kind, string idText, IEnumerable<string> gains)
    {
        if (!long.TryParse(idText, out long id)) return;

        int place = LineUpGameData.I.GetLineUpData().FindIndex(lineup => lineup.id == id);
        if (place >= 0 && TextOf(kind, place + 1) is { } text)
            Announce((int)kind, text, gains: ParseGains(gains));
    }

    /// <summary>Parses the assets that a line-up has gained. Each word contains the type, id and number.</summary>
    static List<TypIDVal> ParseGains(IEnumerable<string> words)
    {
        List<TypIDVal> gains = [];
        foreach (string word in words)
        {
            if (word.Split('-') is not [var kind, var idText, var countText]) continue;
            if (int.TryParse(idText, out int id) && long.TryParse(countText, out long count))
                gains.Add(new() { typ = kind, ID = id, val = count });
        }

        return gains;
    }

    static void OnUnionLand(string territoryText, string xText, string yText)
    {
        if (!int.TryParse(territoryText, out int id) || !int.TryParse(xText, out int x) || !int.TryParse(yText, out int y))
            return;

        if (CH<CUnionTerritory>.I(id) is not { } territory) return;

        string? text = TextOf(SelfProc_UnionLand, LocalizationMgr.Get(territory.Name));
        if (text != null) CreateDataSate2((int)SelfProc_UnionLand, text, x, y);
    }

    static void OnTechComplete(int type)
    {
        if (BuildingTechData.I.Find(type) is { } tech) Remind(SelfProc_TechComplete, tech.Name);
    }

    static void OnDailyQuest(int questId)
    {
        if (CH<CNewQuestCommon>.I(questId) is { } quest)
            RemindOfQuest(SelfProc_DailyQuest, LocalizationMgr.Format(quest.LcDesc, quest.Count), quest.Count);
    }

    static void OnEraTaskFinish(int questId)
    {
        if (CH<CChapterQuest>.I(questId) is { } quest)
            RemindOfQuest(SelfProc_EraQuest, QuestTexts.Of(quest), quest.Count, IsRewardPaid(questId) ? PrizeOf(quest) : "");

        if (Era is not { curID: > 0 } era) return;

        bool isEraDone = era.chapterQuests.TrueForAll(each => each.state != QuestStateGoOn);
        if (isEraDone && CH<CChapterReward>.I(era.curID) is { } chapter)
            Remind(SelfProc_EraCanUp, LocalizationMgr.Get(chapter.ChapterName));
    }

    /// <summary>
    /// Whether the reward has already been paid, which happens automatically in the first era. In later ones, the player must claim it.
    /// Unlike other tasks, those of an era are in state "Finish" once the reward has been paid.
    /// </summary>
    static bool IsRewardPaid(int questId) => Era?.chapterQuests.Find(task => task.cfgID == questId)?.state == QuestStateFinish;

    static string PrizeOf(CChapterQuest quest) => CH<CReward>.I(quest.RewardId)?.View is [var prize, ..]
        ? LocalizationMgr.Format("Reminder_task_prize", RewardLook.Of(prize.Typ, prize.Id).Name, prize.Val)
        : "";

    static void RemindOfQuest(SelfProcessTp kind, string argument, long count, string prize = "")
    {
        if (TextOf(kind, argument) is { } text) CreateDataSate1((int)kind, text + prize, (int)count);
    }

    static void Remind(SelfProcessTp kind, object argument)
    {
        if (TextOf(kind, argument) is { } text) CreateDataSate3((int)kind, text);
    }

    /// <summary>Null if the reminder shouldn't be shown.</summary>
    static string? TextOf(SelfProcessTp kind, object argument) =>
        cheeckCondition((int)kind) ? LocalizationMgr.Format(CH<CReminderTips>.I((int)kind)!.Dec, argument) : null;

    static void Announce(int id, string des, int x = 0, int y = 0, int num = 0, List<TypIDVal>? gains = null)
    {
        var reminder = PlayerProgressData.CreateData();
        reminder.id = id;
        reminder.des = des;
        reminder.x = x;
        reminder.y = y;
        reminder.num = num;
        reminder.gains = gains ?? [];
        EventMgr.FireEvent(TEventType.PlayerProgress, reminder);
    }
}
