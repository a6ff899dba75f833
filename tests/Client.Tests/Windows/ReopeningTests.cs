using static Client.Tests.Goods;

namespace Client.Tests;

public class ReopeningTests
{
    static PopupManager Popups => PopupManager.I;

    static SceneObject[] Roots => [Scenes.FindTagged("UICamera")!.Parent!, UIMgr.UIRoot, UIMgr.UIRoot2];

    /// <summary>Actions that each open a cached window whose texts depend on the given number.</summary>
    static readonly Dictionary<string, Action<int>> Openings = new()
    {
        ["box"] = number => UIMsgBox.Push(EMsgBoxType.one, "", $"{number}", new MsgBoxBtnParam($"{number}")),
        ["hint"] = number => Popups.ShowDialog<UIHint>(new UIHintData { buttonData = [new($"{number}"), new("")] }),
        ["dialogue"] =
            number => Popups.ShowPanel<UIDialog>(new UIDialogData { content = number == 1 ? "MENU_buy_cap" : "MENU_reconnect_cap" }),
        ["rewards"] = number => Popups.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = Items(2), keyItemCount = number }),
        ["board"] = number => UIRewardsShow.ShowRewards([Of("vm", Gold, number)]),
        ["bubble"] = number => UIBubbleTipsMgr.I.ShowTip(new() { jumpType = "send_mail", itemsServerData = [Of("vm", Gold, number)] }),
        ["tiers"] =
            number => Popups.ShowPanel<UIRewardPop>(new UIRewardPopData { rewardsDatas = [new() { minRank = 9, maxRank = 9 + number }] }),
        ["ranking"] = number => Popups.ShowPanel<UIRankPop>(new UIRankPopData { rankDatas = [new() { rank = 9 + number }] }),
        ["flags"] = number => Popups.ShowDialog<UIFlagPop>(new UIFlagPopData { btnDesc = $"{number}", flagData = [[null]] }),
    };

    public static TheoryData<string> Names => [.. Openings.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void A_cached_window_finds_its_nodes_without_searching_by_name(string name) => WindowStage.Run(stage =>
    {
        var (expected, other) = (Read(2), Read(1));
        foreach (var node in Roots.SelectMany(root => root.AllBelow<Transform>(inactive: true)).Select(place => place.SceneObject))
        {
            // Lists identify their pools by prototype name. That isn't a search for nodes, so don't rename the prototypes.
            if (node.Parent.Alive?.Find<SkelnLoopListView>() == null) node.Name = "renamed";
        }

        Assert.NotEqual(expected, other);
        Assert.Equal(expected, Read(2));

        string Read(int number)
        {
            Openings[name](number);
            stage.Until(() => Words() != "");
            stage.Settle();
            string words = Words();
            stage.Back();
            stage.Settle();
            return words;
        }
    });

    [Fact]
    public void A_picture_from_a_message_fits_the_current_shape_of_the_window() => WindowStage.Run(stage =>
    {
        stage.Reshape(1920, 1080);
        float inWide = MeasurePicture();
        stage.Back();
        stage.Reshape(1080, 1920);
        float inTall = MeasurePicture();
        stage.Reshape(1920, 1080);

        Assert.InRange(inTall, 900, WindowTemplates.StandardResolution.X);
        Assert.InRange(inWide, 1.5f * inTall, float.MaxValue);
        Assert.Equal(inWide, stage.Node("animation/imageToShow").RectTransform.Size.X);

        float MeasurePicture()
        {
            stage.OpenWindow<UIFeedImageDetailPopup>(new UIFeedImageDetailPopupData { Picture = new Texture(800, 450) });
            return stage.Node("animation/imageToShow").RectTransform.Size.X;
        }
    });

    [Fact]
    public void A_scroll_position_is_kept_below_another_window_and_reset_for_new_contents() => WindowStage.Run(stage =>
    {
        var area = Open().Get<ScrollArea>("Root/ScrollView");
        float start = area.Content.AnchoredPosition.Y;
        area.Normalized = Vector2.Zero;
        float end = area.Content.AnchoredPosition.Y;
        stage.OpenPanel<UIRewardPop>(new UIRewardPopData());
        stage.Back();
        stage.Settle();
        float afterAnother = area.Content.AnchoredPosition.Y;
        stage.Back();
        stage.Settle();
        Open();

        Assert.NotEqual(start, end);
        Assert.Equal(end, afterAnother);
        Assert.Equal(start, area.Content.AnchoredPosition.Y);

        SceneObject Open()
        {
            var window = stage.OpenPanel<UIGetRewardList>(new UIGetRewardListData { rewards = Items(60) });
            stage.Settle();
            return window.sceneObject;
        }
    });

    static string Words() => string.Join(' ', Roots.SelectMany(root => root.AllBelow<Text>()).Select(label => label.Value)).Trim();
}
