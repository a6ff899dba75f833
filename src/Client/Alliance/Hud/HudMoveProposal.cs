namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Right_Buttom/MassAndAlliacne")] public HudMoveProposal MoveProposal;

    /// <inheritdoc cref="HudMoveProposal.IsDue"/>
    public bool isNeedShowUnionMoveCityTips => HudMoveProposal.IsDue;

    public void SetShowUnionMoveCityTipsState(bool state)
    {
        HudMoveProposal.IsDue = state;
        CheckShowUnionMoveCityTips();
    }

    public void CheckShowUnionMoveCityTips() => MoveProposal.ShowIfDue();
}

/// <summary>Suggests to new members of an alliance that they move their city close to the others.</summary>
public sealed class HudMoveProposal(SceneObject root) : HudPart(root)
{
    /// <summary>Whether the suggestion is still open. Stored on the device for each player and alliance.</summary>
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
        bool hasNoPlace = Hud.LineUp.IsSelecting || Hud.Parchment.IsVisible || CityTeleportManager.I.IsProcessing;
        if (!isWanted || hasNoPlace)
            WndMgr.Hide<UIUnionMoveCityTips>();
        else if (!LAllianceMgr.I.IsUnionLeader() && Tab != ALLIANCE && !WndMgr.IsUIShow<UIUnionMoveCityTips>())
            WndMgr.Show<UIUnionMoveCityTips>();
    }

    public override void Refresh() => ShowIfDue();

    public override void OnTabSelected()
    {
        if (Tab == WORLD) ShowIfDue();
    }

    [PopupEvent(TEventType.AllianceJoining)]
    void OnAllianceJoining() => Hud.SetShowUnionMoveCityTipsState(true);
}
