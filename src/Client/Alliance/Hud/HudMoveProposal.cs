namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Right_Buttom/MassAndAlliacne")] public HudMoveProposal MoveProposal;

    /// <inheritdoc cref="HudMoveProposal.IsDue"/>
    public bool isNeedShowUnionMoveCityTips => HudMoveProposal.IsDue;

    /// <inheritdoc cref="HudMoveProposal.IsDue"/>
    public void SetShowUnionMoveCityTipsState(bool state)
    {
        HudMoveProposal.IsDue = state;
        CheckShowUnionMoveCityTips();
    }

    public void CheckShowUnionMoveCityTips() => MoveProposal.ShowIfDue();
}

/// <summary>Proposes to a new member of an alliance to move his city to the others.</summary>
public sealed class HudMoveProposal(SceneObject root) : HudPart(root)
{
    /// <summary>Whether the player still has to answer. That is kept on this device, for each alliance.</summary>
    public static bool IsDue
    {
        get => GamePlayerPrefs.GetInt(Key) == 1;
        set => GamePlayerPrefs.Set(Key, value ? 1 : 0);
    }

    static string Key => $"UnionMoveCity_{LPlayer.I.PlayerID}_{LPlayer.I.UnionID}";

    [PopupEvent(TEventType.CityTeleportStep)]
    [PopupEvent(TEventType.AllianceExitSuccess)]
    public void ShowIfDue()
    {
        bool isWanted = IsDue && LPlayer.I.IsPlayerInUnion() && WorldSwitchMgr.I.ShowWorldType == WorldTypeEnum.WORLD;

        // The tip would lie over the strip of line-ups or the areas of the alliances, or under the window that moves the city.
        bool hasNoPlace = Hud.LineUp.IsChoosing || Hud.Parchment.IsInSight || CityTeleportManager.I.IsProcessing;
        if (!isWanted || hasNoPlace)
            WndMgr.Hide<UIUnionMoveCityTips>();
        else if (!LAllianceMgr.I.IsUnionLeader() && Tab != ALLIANCE && !WndMgr.IsUIShow<UIUnionMoveCityTips>())
            WndMgr.Show<UIUnionMoveCityTips>();
    }

    public override void Refresh() => ShowIfDue();

    public override void OnTab()
    {
        if (Tab == WORLD) ShowIfDue();
    }

    [PopupEvent(TEventType.AllianceJoining)]
    void OnAllianceJoining() => Hud.SetShowUnionMoveCityTipsState(true);
}
