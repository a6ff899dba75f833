namespace UI;

/// <summary>Replaces the completed daily tasks, with a countdown to the next ones and a button to get them immediately.</summary>
public sealed class UIGetTaskItem(SceneObject root) : UIWidgetBase(root)
{
    [PopupText("Left/Text", "Quest_Next_Task_Title")] Text leftText;
    [PopupText("Right/Text", "Quest_Get_Next_Task")] Text rightText;
    [PopupField("Left/Slider")] Slider nextTaskTimeSlider;
    [PopupField("Left/Slider/TxtNum")] Text nextTaskTimeText;
    [PopupField("Right/Button")] SceneObject getNextTaskBtn;
    [PopupField("Right/Button/Text")] Text nextTaskNeedGoldText;

    public void SetVisiable(bool visible)
    {
        rootObj.Active = visible;
        if (visible) OnRefreshTime();
    }

    /// <summary>Updates the countdown to the new tasks, which arrive at midnight local time.</summary>
    public void OnRefreshTime()
    {
        var left = GameTime.UntilMidnight;
        nextTaskTimeText.Value = UIHelper.GetFormatTime((long)left.TotalMilliseconds);
        nextTaskTimeSlider.Value = (float)left.TotalDays;
    }

    protected override void OnInit()
    {
        nextTaskNeedGoldText.Value = $"{MetaConfig.Get_Quest_Diamond}";
        ShortageColor.Show(nextTaskNeedGoldText, () => !PlayerAssetsMgr.I.HasDiamonds(MetaConfig.Get_Quest_Diamond));
        getNextTaskBtn.OnClick(GetNextTaskOnClick, unless: Reason.WhilePending<RandomQuestAck>);
    }

    static void GetNextTaskOnClick()
    {
        if (!QuestGameData.I.CheckCanGetNextTask()) return;

        if (PlayerAssetsMgr.I.HasDiamonds(MetaConfig.Get_Quest_Diamond))
            QuestGameData.I.GetRandomQuest();
        else
            ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND, (int)MetaConfig.Get_Quest_Diamond);
    }
}
