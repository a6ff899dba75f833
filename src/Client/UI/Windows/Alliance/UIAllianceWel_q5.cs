namespace UI;

/// <summary>Welcome window for players without an alliance, who can join one immediately, browse the list or found their own.</summary>
[OverTab(ALLIANCE)]
[Popup("Alliance/AllianceWel")]
public sealed class UIAllianceWel_q5 : AllianceEntrance
{
    /// <summary>Position of the label when there is no gift icon beside it.</summary>
    static readonly Vector3 middle = new(19, -14, 0);

    [PopupField("Panel/JoinQuicklyBtn/PresentedDiamond")] SceneObject firstJoinGift;
    [PopupField("Panel/JoinQuicklyBtn/UniformText")] SceneObject quickJoinLabel;
    [PopupField("Panel/TopResource")] TopResourceWidget resWidget;

    public override bool PopBackEnabled => true;

    protected override void OnLoad()
    {
        sceneObject.Child("Panel/CreatBtn").OnClick(() =>
            PopupManager.I.ShowPanel<UIAllianceSettings>(new UIAllianceSettingArgs { status = UIAllianceSettingStatus.Create }));
        sceneObject.Child("Panel/JoinBtn").OnClick(ShowList);
        sceneObject.Child("Panel/JoinQuicklyBtn").OnClick(LAllianceMgr.I.QuicklyJoinUnionReq);
    }

    /// <summary>Opens the list of alliances. If it is already open, only closes this window.</summary>
    void ShowList()
    {
        if (PopupManager.I.FindPopupFromPool<UIAllianceList_q5>() is { Showed: true })
            Close();
        else
            PopupManager.I.ShowPanel<UIAllianceList_q5>();
    }

    protected override void OnShown()
    {
        base.OnShown();
        resWidget.SetData();
        bool hasJoined = LPlayer.I.UnionJoined;
        firstJoinGift.Active = !hasJoined;
        if (hasJoined) quickJoinLabel.Transform.LocalPosition = middle;
    }
}
