using Cfg;

namespace LocalServer;

/// <summary>Tells what a reward holds. To look at one never pays it, but a fallen monster's gift is asked for in the same way.</summary>
sealed class RewardPreviewFeature(TableSet tables, AssetFeature assets, FieldGuestFeature guests)
{
    public MakeRewardAck Show(Player player, MakeRewardReq request)
    {
        if (tables.Find<CReward>(request.rewardId) == null) return ErrCodeWrongParam;

        return guests.TakeGift(player, request.rewardId)
            ?? new() { assets = [.. assets.Open([new Amount(AssetType.ItemReward, request.rewardId, 1)])] };
    }
}
