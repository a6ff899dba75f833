namespace UI;

/// <summary>Tasks for refining a technology that has reached its last level.</summary>
[Popup("TchLapping/UIEra_tc1", Level = UIWidgetType.WT_Layer)]
public sealed class UITchLappingTask : HistoricPopupLayer
{
    [PopupField("Root/up/title/lab")] Text labName;
    [PopupField("Root/up/sp_frame/sp_jk")] Image imgIcon;
    [PopupField("Root/up/star")] SceneObject stars;
    [PopupField("Root/tc/Normal/button1")] SceneObject refineButton;
    [PopupField("Root/tc/Effect_di/des")] Text labEffectDes;
    [PopupField("Root/tc/List/mask/Task_group")] UIGrid tasks;

    int curTechTypeID;

    public override bool LFullScreen => true;

    public override bool PopBackEnabled => true;

    protected override object CreateContextData() => new CreateData { TechTypeID = (int)Context!.mArgs[0] };

    protected override void OnLoad() => refineButton.OnClick(
        () => MessageMgr.Send(new TechLappingActiveReq { TechTp = curTechTypeID }),
        unless: () => TechLappingData.I.GetTaskCompleteNum(curTechTypeID) == TechLappingData.MAX_TASK ? null : "Refine_tasks_first");

    protected override void OnShown()
    {
        if (InitData is not CreateData data) return;

        curTechTypeID = data.TechTypeID;
        OnUpdateTech();
    }

    [PopupEvent(TEventType.TechQuestAck)]
    [PopupEvent(TEventType.RefreshAssetAck)]
    void OnUpdateTech()
    {
        Refinement.Show(curTechTypeID, labName, imgIcon, stars);
        labEffectDes.Value = Refinement.BonusText(curTechTypeID, withSign: true);
        tasks.Clear();
        tasks.AddItems(
            CH<CR8TechLapping>.I(curTechTypeID)!.Quest.Select(task => new TechLappingItmeData { TechId = curTechTypeID, TaskId = task }));
    }

    [PopupEvent(TEventType.TechLappingActive)]
    void EventTechLappingActive(int tech)
    {
        // The player may have opened another technology's tasks in the meantime.
        if (tech == curTechTypeID) PopupManager.I.ClosePopup<UITchLappingTask>();
    }

    [PopupEvent(TEventType.QuestTurnInAck)]
    void EventQuestTurnInAck(int task)
    {
        if (CH<CR8TechLappingTask>.I(task) is { } row)
            FloatTips.FloatMsg(LocalizationMgr.Format("Tech_Lapping_24", LocalizationMgr.Get(row.Name)));
    }

    public sealed class CreateData : PopupData
    {
        public int TechTypeID;
    }
}
