namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Right_Top")] public HudActivities Activities;

    /// <summary>Updates the numbers on all event buttons.</summary>
    public void RefreshActivtyRedNum()
    {
        Activities.Refresh();
        Sidebar.RefreshActivtyRedNum();
    }
}

/// <summary>
/// The event buttons on the map. The king's road has its own. A button for all events replaces it while the king's road is closed but still
/// listed.
/// </summary>
public sealed class HudActivities(SceneObject root) : HudPart(root)
{
    static Activity? KingTreasure => ActivityMgr.I.GetActivityByCfgId(ActivityID.KingsRoad) is { Visible: true } activity ? activity : null;

    /// <summary>Also called when a technology has changed: the castle is one, and its level decides which events are visible.</summary>
    [PopupEvent(TEventType.UpdateAllTechList)]
    [PopupEvent(TEventType.UpdateTech)]
    [PopupEvent(TEventType.RefreshActvRedPoint)]
    [PopupEvent(TEventType.GameLevelChange)]
    public override void Refresh()
    {
        var king = KingTreasure;
        bool onWorld = Tab == WORLD;
        bool isKingClosed = king?.Brief.CurrentState == ActivityState.Close;
        Hud.Controls.BtnKingTreasure.Active = onWorld && king != null && !isKingClosed && IsOpen("FuncActivityOpenLV");
        Hud.Controls.BtnActv.Active = onWorld && isKingClosed;

        ShowCount(Hud.Controls.GoActvRed, Hud.Controls.TextActvRed, ActivityMgr.I.GetRedNum());

        int kingRewards = king == null || isKingClosed ? 0 : king.Content.RedNum;
        ShowCount(Hud.Controls.GoRedKing, Hud.Controls.TextKing, kingRewards);
    }

    public override void OnTabSelected() => Refresh();

    protected override void OnLoad()
    {
        Hud.Controls.BtnKingTreasure.OnClick(OnClickKingTreasure);
        Hud.Controls.BtnActv.OnClick(() => UIActivityMain.Open(null));
    }

    void OnClickKingTreasure()
    {
        if (!IsTutorialDone) return;

        ActivityMgr.ShowFirstOpen(ActivityID.KingsRoad);
        LeaveMenuAndGuide();
    }

    [PopupEvent(TEventType.ActvListNtf)]
    void OnActvListNtf()
    {
        if (ActivityMgr.I.ActiveActCount == 0)
        {
            PopupManager.I.ClosePopup<UIActivityRules>();
            PopupManager.I.ClosePopup<UIActivityPassLevelRankReward>();
            PopupManager.I.ClosePopup<UIActivityMain>();
        }

        Refresh();
    }
}
