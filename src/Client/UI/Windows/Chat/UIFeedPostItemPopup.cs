namespace UI;

public sealed class UIFeedPostItemPopupData : UIData
{
    /// <summary>World position of the button that opened the menu.</summary>
    public Vector3 UIPos;

    public required FeedEntry Words;
}

/// <summary>Menu of actions for a post or comment and its author.</summary>
public sealed class UIFeedPostItemPopup : UIBase
{
    [PopupField("centre_other/animation/cont_arrows")] SceneObject arrows;
    [PopupField("ButtonSlot1")] SceneObject reportSlot;
    [PopupField("ButtonSlot2")] SceneObject muteSlot;
    [PopupField("ButtonSlot3")] SceneObject profileSlot;

    public override string assetPath => "Other/Ui_BubbleButtons";

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    static LFeed Feed => LFeed.I;

    UIFeedPostItemPopupData Request => (UIFeedPostItemPopupData)InitData!;

    FeedEntry Words => Request.Words;

    public static void Open(FeedEntry entry, SceneObject button) =>
        WndMgr.Show<UIFeedPostItemPopup>(new UIFeedPostItemPopupData { Words = entry, UIPos = button.Transform.Position });

    protected override void OnLoad()
    {
        Bind(reportSlot, () => Feed.ReportPost(Words.Id));
        Bind(muteSlot, () => Feed.MutePlayer(Words.Author));
        Bind(profileSlot, () => UIFeedPlayerProfile.Show(Words.Author));

        void Bind(SceneObject slot, Action act) => slot.Child("BtnGreenL1").OnClick(() =>
        {
            act();
            CloseSelf();
        });
    }

    protected override void OnShown()
    {
        // Players can't report or block themselves.
        bool isOwn = Words.Author == LPlayer.I.PlayerID;
        reportSlot.Active = !isOwn;
        muteSlot.Active = !isOwn;

        var menu = profileSlot.Parent!.RectTransform;
        new SpeechBubble(menu, arrows.Children).PointAt(Request.UIPos);
    }
}
