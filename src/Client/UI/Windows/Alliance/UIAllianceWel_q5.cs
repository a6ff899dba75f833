namespace UI;

/// <summary>Welcomes who has no alliance: join one at once, look for one, or found one.</summary>
[OverTab(ALLIANCE)]
[Popup("Alliance/AllianceWel")]
public sealed class UIAllianceWel_q5 : AllianceEntrance
{
    /// <summary>The label's place when no picture of a gift stands beside it.</summary>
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

    /// <summary>Opens the list of alliances, or only makes way for it where it stands beside the chat already, on a wide screen.</summary>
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
