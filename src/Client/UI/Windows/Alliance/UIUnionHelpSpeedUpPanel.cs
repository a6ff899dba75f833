namespace UI;

/// <summary>
/// The player's help energy. It grows over time and whenever a member helps; once full, it can be used to run fights at double speed for a
/// while.
/// </summary>
[CloseOn(TEventType.AllianceExiting)]
[Popup("AllianceHelp/UIAllianceHelpSpeedUp")]
public sealed class UIUnionHelpSpeedUpPanel : BasePopup
{
    [PopupField("Root/Button")] SceneObject speedUpBtn;
    [PopupField("Root/Button/Text")] Text btnTxt;
    [PopupField("Root/Slider")] Slider progress;
    [PopupField("Root/Slider/Num")] Text pointsText;
    [PopupField("Root/Time")] Text time;
    [PopupField("Root/Text2")] Text requestCountText;

    /// <summary>The window's context when the energy was last used. Each opening has its own.</summary>
    Context? lastUseContext;

    public override bool PopBackEnabled => true;

    static LAllianceHelp Help => LAllianceHelp.I;

    static bool IsOutOfRequests => Help.HelpedCount >= MetaConfig.AllianceHelpApplyTimes;

    /// <summary>Text key of the reason why the player can neither use the energy nor ask for help; null if they can.</summary>
    static string? ButtonRefusal => Help.CurState switch
    {
        UnionHelpState.CanUse => AdEventGameData.I.CheckEventState(AdEventEnum.SpeedGame) ? "Alliance_Help_Toast6" : null,
        UnionHelpState.SpeedUping => "Alliance_Help_Toast6",
        _ when Help.IsHelping => "Alliance_Help_Toast4",
        _ => IsOutOfRequests ? "Alliance_Help_Time_Out" : null,
    };

    static string ButtonKey => Help.CurState switch
    {
        UnionHelpState.SpeedUping => "Alliance_Help_Working_Btn",
        UnionHelpState.CanUse => "Reward_Item_Use",
        _ => Help.IsHelping ? "Reward_Item_Use" : "Alliance_Help_Ask_Btn",
    };

    protected override void OnStart() => speedUpBtn.OnClick(OnSpeedUpClick, unless: () => ButtonRefusal);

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
        pointsText.Value = $"{(isRunning ? Help.RemianEnergy : energy)}/{full}";
        progress.Value = isRunning ? Help.EnergyProgress : (float)energy / full;

        long left = isRunning ? Help.RemianTime : PlayerAssetsMgr.I.RestoreHelpEnergyTotalTime;
        bool isFull = Help.CurState == UnionHelpState.CanUse;
        time.Value = isFull || left < 1 ? "" : UIHelper.GetFormatTime(left);

        btnTxt.Value = LocalizationMgr.Get(ButtonKey);
        requestCountText.Value = IsOutOfRequests
            ? LocalizationMgr.Get("Alliance_Help_Time_Out")
            : LocalizationMgr.Format("Alliance_Help_Apply_Times", Help.HelpedCount, MetaConfig.AllianceHelpApplyTimes);
    }

    void OnSpeedUpClick()
    {
        if (Help.CurState == UnionHelpState.CanUse)
        {
            lastUseContext = Context;
            Help.ReqCostSpeedUpPoint();
        }
        else if (Help.CurState == UnionHelpState.Restoreing)
        {
            Help.ReqUnionHelpApply();
        }
    }

    [PopupEvent(TEventType.UnionHelpApplyAck)]
    void OnHelpRequested(bool isDone)
    {
        if (isDone) FloatTips.FloatKey("Alliance_Help_Toast4");
        Refresh();
    }

    [PopupEvent(TEventType.CostSpeedUpPointAck)]
    void OnSpeedUpStarted()
    {
        FloatTips.FloatKey("Alliance_Help_Toast3");
        if (Context == lastUseContext) Close();
    }
}
