using DeepUI;
using Game.Data;
using LocalServer;
using Logic;
using UI;

namespace Testing.Alliance;

/// <summary>What the members of an alliance share.</summary>
public sealed class SharingTests
{
    const int Stage = 18;

    [Fact]
    public void Gifts_that_members_leave_are_claimed_with_one_button() => InAlliance(game =>
    {
        var alliance = game.Feature<AllianceBookFeature>().Open(LPlayer.I.UnionID)!;
        foreach (int kind in (int[])[2001, 2002, 2003, 2006])
            alliance.Gifts.Add(new Gift { Id = kind, Kind = kind, From = alliance.Members[0].Id, Time = game.Player.NowMilliseconds - 1000 * kind });

        PopupManager.I.ShowLayer<UIAllianceGift>();
        game.Seconds(1.5f);
        Tour.Add("alliance-gifts");
        Assert.True(AllianceGiftGameData.I.TotalRedPoint >= 4);
        game.Click("Root/Content/Buttom/Button");

        game.Within(10, () => PopupManager.I.FindPopup<UIGetRewardList>() != null);
        game.Seconds(1.5f);
        Tour.Add("alliance-gifts-claimed");
        PopupManager.I.ClosePopup<UIGetRewardList>();
        game.Seconds(1);
        game.Click("Root/Tab/tabs/tab2");
        game.Seconds(1);
        Tour.Add("alliance-gifts-rare");
        game.Click("Root/Top/Info");
        game.Seconds(1);
        Tour.Add("alliance-gift-rules");
    });

    static void InAlliance(Action<PlayDriver> test) => Play.AtStage(Stage, game =>
    {
        LAllianceMgr.I.QuicklyJoinUnionReq();
        game.Within(10, () => LPlayer.I.IsPlayerInUnion() && PopupManager.I.FindPopup<UIPlayerReName>() != null);
        PopupManager.I.ClosePopup<UIPlayerReName>();
        game.Seconds(1);
        test(game);
    }, window: true);
}
