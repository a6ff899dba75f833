using Cfg;

namespace LocalServer;

/// <summary>
/// Shows what a reward contains, without granting it. The exception is the gift of a defeated monster, which is claimed with the same
/// request.
/// </summary>
sealed class RewardPreviewFeature(TableSet tables, AssetFeature assets, FieldGuestFeature guests)
{
    public MakeRewardAck Show(Player player, MakeRewardReq request)
    {
        if (tables.Find<CReward>(request.rewardId) == null) return ErrCodeWrongParam;

        return guests.ClaimGift(player, request.rewardId)
            ?? new() { assets = [.. assets.Open([new Amount(AssetType.ItemReward, request.rewardId, 1)])] };
    }
}
