namespace LocalServer;

/// <summary>The growth fund: once bought, it pays diamonds for each of its stages that the player has won.</summary>
sealed class FundFeature(TableSet tables, AssetFeature assets)
{
    const int NotBought = -1;

    public GrowthFundInfoAck GetInfo(Player player, GrowthFundInfoReq request)
    {
        var pack = Bought(player);
        return new()
        {
            id = pack?.Id ?? NotBought,
            invalidSecTs = pack == null ? 0 : DateTimeOffset.MaxValue.ToUnixTimeSeconds(),
            rewards = tables.All<CR8GrowthFund>().ToDictionary(row => row.Id, row => !player.Fund.Claimed.Contains(row.Id)),
        };
    }

    public RecvGrowthFundAck Claim(Player player, RecvGrowthFundReq request)
    {
        if (Bought(player) == null) return ErrCodeConditionFailed;
        if (tables.Find<CR8GrowthFund>(request.fundId) is not { } step) return ErrCodeConditionFailed;
        if (player.Progress.Stage <= step.Stage) return ErrCodeConditionFailed;
        if (!player.Fund.Claimed.Add(step.Id)) return ErrCodeConditionFailed;

        assets.Grant(player, Amount.Diamonds(step.Gem));
        player.Send(new UpdateGrowthFundNtf { id = step.Id, status = false });
        return new() { diamond = step.Gem };
    }

    CR8Gift? Bought(Player player) =>
        tables.All<CR8Gift>()
            .FirstOrDefault(pack => pack.Kind == GiftType.Fund && player.GiftHistory.Purchases.ContainsKey(pack.Id));
}

sealed class Fund
{
    public HashSet<int> Claimed { get; } = [];
}

static class FundSection
{
    extension(Player player)
    {
        public Fund Fund => player.Section<Fund>();
    }
}
