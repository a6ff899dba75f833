using Game.Data;

namespace UI;

/// <summary>The player's own help energy: whoever helps fills it, and a full one lets fights run at double speed for a while.</summary>
[Popup("AllianceHelp/UIAllianceHelpSpeedUp")]
public sealed class UIUnionHelpSpeedUpPanel : BasePopup
{
    [PopupField("Root/Button")] SceneObject _speedUpBtn;
    [PopupField("Root/Button")] ButtonScale _speedUpBtnSC;
    [PopupField("Root/Button/Text")] Text _btnTxt;
    [PopupField("Root/Slider")] Slider _progress;
    [PopupField("Root/Slider/Num")] Text _numPoint;
    [PopupField("Root/Time")] Text _time;
    [PopupField("Root/Text2")] Text _applyTimes;

    public override bool PopBackEnabled => true;

    static LAllianceHelp Help => LAllianceHelp.I;

    static bool HasAskedEnough => Help.HelpedCount >= MetaConfig.AllianceHelpApplyTimes;

    protected override void OnStart() => _speedUpBtn.OnClick(OnSpeedUpClick);

    protected override void OnOpenStart()
    {
        MessageMgr.Send(new UnionHelpCountReq());
        Refresh();
        Every(1, Refresh);
    }

    [PopupEvent(TEventType.UnionHelpCountAck)]
    [PopupEvent(TEventType.UnionHelpStateChange)]
    void Refresh()
    {
        PlayerAssetsMgr.I.GetShowHelpEnergy(out long energy, out long full);
        bool isRunning = Help.CurState == UnionHelpState.SpeedUping;
        _numPoint.Value = $"{(isRunning ? Help.RemianEnergy : energy)}/{full}";
        _progress.Value = isRunning ? Help.EnergyProgress : (float)energy / full;

        long left = isRunning ? Help.RemianTime : PlayerAssetsMgr.I.RestoreHelpEnergyTotalTime;
        bool isFull = Help.CurState == UnionHelpState.CanUse;
        _time.Value = isFull || left < 1 ? "" : UIHelper.GetFormatTime(left);

        _btnTxt.Value = LocalizationMgr.Get(isRunning || Help.IsHelping && !isFull ? "Alliance_Help_Working_Btn" : isFull ? "Reward_Item_Use" : "Alliance_Help_Ask_Btn");
        _speedUpBtnSC.Interactable = isFull || !isRunning && !Help.IsHelping && !HasAskedEnough;
        _applyTimes.Value = HasAskedEnough
            ? LocalizationMgr.Get("Alliance_Help_Time_Out")
            : LocalizationMgr.Format("Alliance_Help_Apply_Times", Help.HelpedCount, MetaConfig.AllianceHelpApplyTimes);
    }

    void OnSpeedUpClick()
    {
        if (Help.CurState == UnionHelpState.CanUse && AdEventGameData.I.CheckEventState(AdEventEnum.SpeedGame))
            FloatTips.FloatKey("Alliance_Help_Toast6");
        else if (Help.CurState == UnionHelpState.CanUse)
            Help.ReqCostSpeedUpPoint();
        else if (Help.CurState == UnionHelpState.Restoreing)
            Help.ReqUnionHelpApply();
    }

    [PopupEvent(TEventType.UnionHelpApplyAck)]
    void OnAsked(bool isDone)
    {
        if (isDone) FloatTips.FloatKey("Alliance_Help_Toast4");
        Refresh();
    }

    [PopupEvent(TEventType.CostSpeedUpPointAck)]
    void OnRunning()
    {
        FloatTips.FloatKey("Alliance_Help_Toast3");
        Close();
    }
}
