using Cfg;

namespace LocalServer;

/// <summary>
/// The commands of the developer console, which only work on a server started for development. Those for the player's progress, tasks and
/// land are in separate classes.
/// </summary>
sealed class ConsoleFeature(
    World world, TableSet tables, AssetFeature assets, VipFeature vip, GrowthCommandsFeature growth, TaskCommandsFeature tasks,
    LandCommandsFeature land)
{
    /// <summary>
    /// A command consists of its name, a player's id and its arguments. The id is ignored: commands for a player affect the one who sends
    /// them. Some commands for the land have no id.
    /// </summary>
    public GMAck Run(Player player, GMReq request)
    {
        if (!world.Options.Development)
            return Refusal("This server only accepts commands if it was started with --development.");

        return RunOwn(player, request.args)
            ?? growth.Run(player, request.args)
            ?? tasks.Run(player, request.args)
            ?? land.Run(player, request.args)
            ?? Refusal($"This server doesn't understand \"{string.Join(' ', request.args)}\".");
    }

    public static GMAck Done(string result) => new() { strRet = result };
    public static GMAck Refusal(string reason) => new() { errMsg = reason };

    GMAck? RunOwn(Player player, List<string> args) => args switch
    {
        ["addasset", _, var type, var id, var count] when int.TryParse(id, out int assetId) && long.TryParse(count, out long amount) =>
            AddAsset(player, new(type == "solider" ? Amount.SoldierCard : type, assetId, amount)),
        ["clearap", _] => DrainStamina(player),
        ["offoutput", _, var text] when int.TryParse(text, out int seconds) => FillIdleChest(player, seconds),
        ["cmdPayTotal", _, var text] when int.TryParse(text, out int points) && points > 0 => RaiseVip(player, points),
        ["timeget" or "timereset", _] => Done($"{world.Now:u}"),
        ["kickme", _] => Kick(player),
        ["delme", _] => Delete(player),
        _ => null,
    };

    GMAck AddAsset(Player player, Amount amount)
    {
        bool isKnown = amount.Typ switch
        {
            AssetType.Vm => tables.Find<CVm>(amount.Id) != null,
            AssetType.Item => tables.Find<CItem>(amount.Id) != null,
            AssetType.Rss => tables.Find<CRss>(amount.Id) != null,
            AssetType.Recover => tables.Find<CRecover>(amount.Id) != null,
            Amount.SoldierCard => tables.Find<CArmy>(amount.Id) != null && amount.Val > 0,
            _ => false,
        };
        if (!isKnown) return Refusal($"There is no {amount.Typ} {amount.Id} to change.");

        if (amount.Val > 0)
            assets.Grant(player, amount);
        else
            assets.Pay(player, amount with { Val = Math.Min(-amount.Val, player.Assets[amount.Typ, amount.Id]) });
        return Done($"{amount.Id} {amount.Val:+0;-0}");
    }

    GMAck DrainStamina(Player player)
    {
        long all = player.Assets[AssetType.Recover, RecoverType.Stamina];
        return AddAsset(player, new(AssetType.Recover, RecoverType.Stamina, -all));
    }

    GMAck RaiseVip(Player player, int points)
    {
        player.Vip.Points += points;
        player.Send(vip.GetInfo(player, new VipInfoReq()));
        return Done($"VIP points {player.Vip.Points}");
    }

    static GMAck FillIdleChest(Player player, int seconds)
    {
        player.Section<IdleChest>().Emptied -= seconds * 1000L;
        return Done($"{seconds} s");
    }

    static GMAck Delete(Player player)
    {
        player.Section<Owner>().UserName = "";
        player.Account.RemoveCharacter(player.Id);
        return Kick(player);
    }

    static GMAck Kick(Player player)
    {
        player.Send(new KickoutNtf { reason = KickoutReasonByGM });
        player.Session?.Close();
        return Done("");
    }
}
