using Cfg;

namespace LocalServer;

/// <summary>Tells what a reward holds. To look at one never pays it.</summary>
sealed class RewardPreviewFeature(TableSet tables, AssetFeature assets)
{
    public MakeRewardAck Show(Player player, MakeRewardReq request) => tables.Find<CReward>(request.rewardId) == null
        ? new() { err = ErrCodeWrongParam }
        : new() { assets = [.. assets.Open([new Amount(AssetType.ItemReward, request.rewardId, 1)])] };
}
