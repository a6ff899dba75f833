using BuildingTechData = Dizi.Game.Data.BuildingTechData;

namespace Game.Data;

/// <summary>The tasks by which a technology at its last level is refined.</summary>
public sealed class TechLappingData : SessionIns<TechLappingData>
{
    /// <summary>Number of tasks per refinement.</summary>
    public const int MAX_TASK = 3;

    readonly Dictionary<int, TechQuestData> serverInfoDic = [];

    public void Init()
    {
        MessageMgr.RegisterMsg<QuestInviteAck>(this, OnInvited);
        MessageMgr.RegisterMsg<QuestTurnInAck>(this, OnTurnedIn);
        MessageMgr.RegisterMsg<TechLappingActiveAck>(this, OnRefined);
    }

    /// <summary>Stores the tasks of the listed technologies. All others keep theirs.</summary>
    public void UpdateTask(TechQuest? info)
    {
        if (info == null) return;

        foreach (var tasks in info.data) serverInfoDic[tasks.TechTp] = tasks;
        EventMgr.FireEvent(TEventType.TechQuestAck);
    }

    public void UpdateTechQuestData(TechQuestChangeNtf? info)
    {
        if (info?.quest is not { } change) return;

        var tasks = serverInfoDic.GetOrAdd(info.techTp, static type => new() { TechTp = type }).dq;
        var task = tasks.Find(each => each.cfgID == change.cfgID);
        if (task == null)
        {
            task = new() { id = change.id, cfgID = change.cfgID, questType = change.questType };
            tasks.Add(task);
        }

        task.state = change.state;
        task.status = change.status;
        EventMgr.FireEvent(TEventType.TechQuestAck);
    }

    public int GetTaskCompleteNum(int techId) => GetTaskById(techId)?.Count(task => task.state == QuestStateFinish) ?? 0;

    /// <summary>Whether the technology can be refined at all.</summary>
    public bool IsHaveLapping(int techid) => CH<CR8TechLapping>.I(techid) != null;

    public List<R8Quest>? GetTaskById(int techid) => serverInfoDic.GetValueOrDefault(techid)?.dq;

    public R8Quest? GetTaskById(int techid, int taskid)
    {
        var tasks = GetTaskById(techid);
        if (tasks == null) D.Error($"{techid}、{taskid} data serser not find!");
        return tasks?.Find(task => task.cfgID == taskid);
    }

    public string GetTechLappingTaskDesByid(int id) => CH<CR8TechLappingTask>.I(id) is { } task ? QuestTexts.Of(task) : "";

    static void OnInvited(QuestInviteAck answer)
    {
        if (answer.err == ErrCodeSuccess) EventMgr.FireEvent(TEventType.TechInviteAck);
    }

    static void OnTurnedIn(QuestTurnInAck answer)
    {
        if (answer.err == ErrCodeSuccess) EventMgr.FireEvent(TEventType.QuestTurnInAck, answer.cfgId);
    }

    static void OnRefined(TechLappingActiveAck answer)
    {
        if (answer.err != ErrCodeSuccess || answer.techData == null) return;

        BuildingTechData.I.UpdateLapping(answer.techData);
        EventMgr.FireEvent(TEventType.TechLappingActive, answer.techData.type);

        // Also shown if the player has closed the tasks in the meantime.
        PopupManager.I.ShowDialog<UITchLappingEffect>(new UITchLappingEffect.CreateData { TechTypeID = answer.techData.type });
        EventMgr.FireEvent(TEventType.UpdateAllTechList);
    }
}
