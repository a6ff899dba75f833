/*
 * Checks that requests for locked features are refused with ErrCodeConditionFailed at the stage
 * whose victory unlocks them, and no longer with that code one stage later. Requests supplies
 * factories instead of messages, so the theory builds a new message for each of its two sends.
 */
using Cfg;

namespace LocalServer.Tests;

/// <summary>A modified client may send requests for features that are still locked.</summary>
public sealed class OpeningTests
{
    const int NormalPool = 2, Ticket = 2, Gold = 22;

    /// <summary>Requests, each with the stage whose victory unlocks it.</summary>
    public static TheoryData<Func<IMessage>, int> Requests => new()
    {
        { () => new AutoCollectGetReq(), 3 },
        { () => new ItemStoreBuyReq { cfgID = Gold, count = 1 }, 6 },
        { () => new NewMapCityReq(), 7 },
        { () => new NewTroopReq { action = MarchActMove, endCoord = new() }, 8 },
        { () => new HeroLotteryReq { lotteryId = NormalPool, Times = 1, costType = Ticket }, 11 },
        { () => new HeroEquipComposeReq { ID = 1, count = 1 }, 12 },
        { () => new FriendApplyReq(), 15 },
        { () => new QuickJoinUnionReq(), 17 },
        { () => new UnionMessageBoardReq { unionId = 1001, message = "Hello" }, 17 },
        { () => new CampTiesClaimReq(), 24 },
        { () => new DragonRenameReq { name = "Cinder" }, 27 },
        { () => new VipFreeRewardReq(), 28 },
    };

    [Theory]
    [MemberData(nameof(Requests), DisableDiscoveryEnumeration = true)]
    public void A_feature_is_refused_until_its_stage_is_reached(Func<IMessage> request, int opens)
    {
        var player = TestPlayer.New().Reach(opens);
        // Granted before the first send, so the refusal comes although the player owns diamonds,
        // gold and tickets.
        player.Grant(Amount.Diamonds(10_000), Amount.Gold(1_000_000), Amount.Item(CfgConst.NormalTicketId, 10));
        player.Pass(3600);
        player.AssertRefused(request(), ErrCodeConditionFailed);

        player.Reach(opens + 1).Send(request());

        // Only this one code is ruled out, as the request may still fail for another reason. With
        // opens = 3, stage 3 must refuse and stage 4 must not.
        Assert.DoesNotContain(player.Received.OfType<IResultMessage>(), answer => answer.Result == ErrCodeConditionFailed);
    }
}
