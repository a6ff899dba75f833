using Cfg;

namespace LocalServer;

/// <summary>A gift after a player's first lost defence. If the player is offline, they get it when they next switch to the map.</summary>
sealed class ConsolationFeature(AssetFeature assets)
{
    /// <summary>A shield for eight hours, and food for some soldiers.</summary>
    static readonly Amount[] gift = [Amount.Item(TableSet.ShieldItems[0]), new(AssetType.Vm, CfgConst.FoodId, 300)];

    public void OnAttacked(Player player, CityAttacked attacked)
    {
        if (!attacked.IsLost || player.Sections.Peek<Consolation>().State != GiftState.None) return;

        player.Section<Consolation>().State = GiftState.Waiting;
        if (player.Session != null) Give(player);
    }

    public void OnEntered(Player player, MapEntered _)
    {
        if (player.Sections.Peek<Consolation>().State == GiftState.Waiting) Give(player);
    }

    void Give(Player player)
    {
        player.Section<Consolation>().State = GiftState.Given;
        assets.Grant(player, gift);
        player.Send(new PvpBeAttackPensionNtf { assets = [.. gift] });
    }
}

enum GiftState { None, Waiting, Given }

sealed class Consolation
{
    public GiftState State { get; set; }
}
