namespace UI;

public sealed class UIFeedPostItemPopupData : UIData
{
    /// <summary>The button beside which the menu opens, in the world.</summary>
    public Vector3 UIPos;

    public required FeedWords Words;
}

/// <summary>What one can do about a post or a comment, and about who wrote it.</summary>
public sealed class UIFeedPostItemPopup : UIBase
{
    [PopupField("centre_other/animation/cont_arrows")] SceneObject arrows;

    public override string assetPath => "Other/Ui_BubbleButtons";

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    static LFeed Feed => LFeed.I;

    UIFeedPostItemPopupData Shown => (UIFeedPostItemPopupData)InitData!;

    FeedWords Words => Shown.Words;

    public static void Open(FeedWords words, SceneObject button) =>
        WndMgr.Show<UIFeedPostItemPopup>(new UIFeedPostItemPopupData { Words = words, UIPos = button.Transform.Position });

    protected override void OnLoad()
    {
        Bind(1, () => Feed.ReportPost(Words.Id));
        Bind(2, () => Feed.MutePlayer(Words.Author));
        Bind(3, () => UIFeedPlayerProfile.Show(Words.Author));

        void Bind(int slot, Action act) => sceneObject.Child($"ButtonSlot{slot}/BtnGreenL1").OnClick(() =>
        {
            act();
            CloseSelf();
        });
    }

    protected override void OnShown()
    {
        // Nobody reports or blocks himself.
        bool isOwn = Words.Author == LPlayer.I.PlayerID;
        sceneObject.Child("ButtonSlot1").Active = !isOwn;
        sceneObject.Child("ButtonSlot2").Active = !isOwn;

        var menu = sceneObject.Child("ButtonSlot3").Parent!;
        new SpeechBubble(menu.RectTransform, arrows.Children).PointAt(Shown.UIPos);
    }
}
