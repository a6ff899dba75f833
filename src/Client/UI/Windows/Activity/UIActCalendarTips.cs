namespace UI;

/// <summary>Content and target of the bubble. Values of hidden parts may be empty.</summary>
public sealed record UIActCalendarTipsData(
    string title, string titleDesc,
    bool showContent, string contentTitle, string contentDesc, string bottomDesc,
    bool showRewards, Vector3 pos, string rewardsTitle, List<TypIDVal>? rewards,
    bool showBtn, Action? btnCallBack);

/// <summary>Bubble with details of a calendar event, pointing at its bar.</summary>
[CloseOn(TEventType.ScreenLayoutChanged)]
[Popup("Other/UIActCalendarTip")]
public sealed class UIActCalendarTips : BasePopup
{
    [PopupField("Root/BG")] RectTransform tipRoot;
    [PopupField("Root/BG/Arrow")] SceneObject arrowRoot;
    [PopupField("Root/BG/TopTitle/Title")] Text titleText;
    [PopupField("Root/BG/TopTitle/Date")] Text titleDescText;
    [PopupField("Root/BG/Desc")] SceneObject contentObj;
    [PopupField("Root/BG/Desc/Title/Text")] Text contentTitleText;
    [PopupField("Root/BG/Desc/Desc/Text")] Text contentDescText;
    [PopupField("Root/BG/Reward")] SceneObject rewardObj;
    [PopupField("Root/BG/Reward/Title/Text")] Text rewardTitleText;
    [PopupField("Root/BG/Reward/ScrollView")] SkelnLoopListView loopListView;
    [PopupField("Root/BG/Button")] SceneObject btnObj;
    [PopupField("Root/BG/Text")] Text bottomText;

    SpeechBubble bubble = null!;

    public override bool PopBackEnabled => true;

    UIActCalendarTipsData Tip => (UIActCalendarTipsData)Data!;

    protected override void OnStart()
    {
        bubble = new(tipRoot, [.. arrowRoot.Children]);
        btnObj.OnClick(Go);
    }

    protected override void OnOpenStart()
    {
        titleText.Value = Tip.title;
        titleDescText.Value = Tip.titleDesc;

        contentObj.Active = Tip.showContent;
        contentTitleText.Value = Tip.contentTitle;
        contentDescText.Value = Tip.contentDesc;

        rewardObj.Active = Tip.showRewards;
        rewardTitleText.Value = Tip.rewardsTitle;
        loopListView.SetRows(
            Tip.rewards ?? [], (row, reward) => new ItemNewWidget(row.Children[0]).SetData(reward, needCount: false));

        btnObj.Active = Tip.showBtn;
        bottomText.SceneObject.Active = !Tip.showBtn;
        bottomText.Value = Tip.bottomDesc;

        bubble.PointAt(Tip.pos);
    }

    void Go()
    {
        var go = Tip.btnCallBack;
        Close();
        go?.Invoke();
    }
}
