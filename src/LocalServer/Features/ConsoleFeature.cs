/*
 * Runs the developer console's commands for the player who sends them. Run first checks that the
 * server is in development mode, then picks a command by its word, argument count and parsed
 * numbers; whatever doesn't fit ends in the last arm, which refuses and repeats the input. The
 * helpers change the player's state directly or through a feature, notify the client where needed,
 * and answer through Done or Refusal.
 */
using Cfg;

namespace LocalServer;

/// <summary>The developer console's commands, on a server that was started for development. They act on whoever sends them.</summary>
sealed class ConsoleFeature(
    World world, TableSet tables, AssetFeature assets, TechFeature techs, FieldFeature field, FieldHeroFeature heroes,
    MobilizationFeature mobilization, ThroneBattleFeature throne, VipFeature vip)
{
    /// <summary>
    /// Stamina is the id of an asset of type Recover, which "clearap" brings to zero.
    /// </summary>
    const int Stamina = 11171002, EnoughForAnyTask = 10_000;

    /// <summary>A command is its word, the player's id and its arguments.</summary>
    public GMAck Run(Player player, GMReq request)
    {
        if (!world.Options.Development) return Refusal("This server takes commands only when started with --development.");

        // The second element, the player's id, is matched but ignored. Guards also set the limits:
        // "stage" with 0 or 70000 is refused, since the number must be a ushort above zero.
        return request.args switch
        {
            ["addasset", _, var type, var id, var count] when int.TryParse(id, out int assetId) && int.TryParse(count, out int amount) =>
                AddAsset(player, new(type == "solider" ? Amount.SoldierCard : type, assetId, amount)),
            ["stage", _, var text] when ushort.TryParse(text, out ushort stage) && stage > 0 => GoTo(player, stage),
            ["adevent", _, var text] when int.TryParse(text, out int offer) && tables.Find<CEvents>(offer) != null => Offer(player, offer),
            ["heroskills", _] => ResetSkills(player),
            ["heroevent", _] => heroes.OfferTrial(player) ? Done("trial") : Refusal("All heroes are yours."),
            ["throne", _, var text] when int.TryParse(text, out int status) && Enum.IsDefined((ThroneActStatus)status) && status > 0 => TurnThrone(player, (ThroneActStatus)status),
            ["hundredStage", _] => GoTo(player, player.Progress.Stage + 100),
            ["newtechLvl", _, var type, var level] when int.TryParse(type, out int tech) && ushort.TryParse(level, out ushort wanted) =>
                Research(player, (kind, now) => kind == tech ? wanted : now),
            ["techLvlAll", _, var text] when ushort.TryParse(text, out ushort steps) => Research(player, (_, now) => now + steps),
            ["techunlockall", _] => Research(player, (kind, now) => kind == TechType.Castle ? int.MaxValue : now),
            ["getTech" or "techallfulllvl", _] => Research(player, (_, _) => int.MaxValue),
            ["offoutput", _, var text] when int.TryParse(text, out int seconds) => FillIdleChest(player, seconds),
            ["finishall" or "finishalldaily", _] => DoAll(player),
            ["movenextday", _] => BeginTasksAnew(player),
            ["cmdPayTotal", _, var text] when int.TryParse(text, out int points) && points > 0 => RaiseVip(player, points),
            ["clearap", _] => AddAsset(player, new(AssetType.Recover, Stamina, -player.Assets[AssetType.Recover, Stamina])),
            ["resetmobilizequest", _] => Mobilize(() => mobilization.Begin(player)),
            ["finishallmobilizequest", _] => Mobilize(() => mobilization.FinishAll(player)),
            ["updateplayerscore", _, var text] when int.TryParse(text, out int points) => Mobilize(() => mobilization.SetPoints(player, points)),
            ["mobilizesettlement", _] => Mobilize(mobilization.Settle),
            ["timeget" or "timereset", _] => Done($"{world.Now:u}"),
            ["kickme", _] => Kick(player),
            ["delme", _] => Delete(player),
            _ => Refusal($"This server doesn't understand \"{string.Join(' ', request.args)}\"."),
        };
    }

    GMAck TurnThrone(Player player, ThroneActStatus status)
    {
        throne.GoTo(player, status);
        return Done($"{status}");
    }

    GMAck Offer(Player player, int offer)
    {
        field.OfferNow(player, offer);
        return Done($"offer {offer}");
    }

    /// <summary>Finishes all tasks that count deeds.</summary>
    static GMAck DoAll(Player player)
    {
        // Tasks cap their progress at the count they need, so a surplus does no harm to them.
        // EraFeature keeps its tallies when a new era begins, so these deeds count towards later
        // eras as well.
        foreach (var deed in Enum.GetValues<Deed>()) player.Raise(new DeedDone(deed, EnoughForAnyTask));
        return Done("tasks");
    }

    /// <summary>As at midnight.</summary>
    static GMAck BeginTasksAnew(Player player)
    {
        player.AllianceTasks.Periods.Clear();
        return Done("day");
    }

    /// <summary>
    /// Adds to the points the player has, so 50 on top of 100 answers 150. The client gets the
    /// reply to a VIP request without having asked, and so learns the new total.
    /// </summary>
    GMAck RaiseVip(Player player, int points)
    {
        player.Vip.Points += points;
        player.Send(vip.Tell(player, new VipInfoReq()));
        return Done($"VIP points {player.Vip.Points}");
    }

    static GMAck ResetSkills(Player player)
    {
        player.FieldHeroes.LastUses.Clear();
        return Done("skills");
    }

    GMAck AddAsset(Player player, Amount amount)
    {
        // The id must exist in the table that belongs to its type, and any other type is refused.
        // Soldier cards can be added but not taken away, so their count must be positive.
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

        // A negative count is a payment, limited to what the player owns: -50 with 30 in stock
        // pays 30 and leaves zero.
        if (amount.Val > 0)
            assets.Grant(player, amount);
        else
            assets.Pay(player, amount with { Val = Math.Min(-amount.Val, player.Assets[amount.Typ, amount.Id]) });
        // Reports the count that was asked for, with its sign, even if less was paid.
        return Done($"{amount.Id} {amount.Val:+0;-0}");
    }

    static GMAck GoTo(Player player, int stage)
    {
        player.Progress.Stage = stage;
        player.Board().TellCells();
        player.Send(new AdventureInfoChangeNtf());
        return Done($"stage {stage}");
    }

    /// <summary>
    /// levelOf maps a technology's type and present level to the level wanted. The castle level in
    /// the answer is read after the change.
    /// </summary>
    GMAck Research(Player player, Func<int, int, int> levelOf)
    {
        techs.SetLevels(player, levelOf);
        return Done($"castle {player.Techs.CastleLevel}");
    }

    /// <summary>
    /// Moves the time of the last emptying back, so 3600 makes it 3,600,000 ms earlier. The factor
    /// is a long because an int product would overflow above 2,147,483 seconds.
    /// </summary>
    static GMAck FillIdleChest(Player player, int seconds)
    {
        player.Section<IdleChest>().Emptied -= seconds * 1000L;
        return Done($"{seconds} s");
    }

    /// <summary>
    /// Wraps steps that return nothing, so that they fit into the switch as expressions.
    /// </summary>
    static GMAck Mobilize(Action step)
    {
        step();
        return Done("");
    }

    /// <summary>
    /// The account has to forget the player before Kick, which ends the session.
    /// </summary>
    static GMAck Delete(Player player)
    {
        player.Section<Owner>().UserName = "";
        player.Account.Forget(player.Id);
        return Kick(player);
    }

    /// <summary>
    /// The notice goes out before the session is closed, while it can still be sent. A player
    /// without a session skips the closing.
    /// </summary>
    static GMAck Kick(Player player)
    {
        player.Send(new KickoutNtf { reason = KickoutReason.KickoutReasonByGM });
        player.Session?.Close();
        return Done("");
    }

    /// <summary>
    /// A result goes into strRet and a refusal into errMsg, so the field that is set tells the two
    /// apart.
    /// </summary>
    static GMAck Done(string result) => new() { strRet = result };
    static GMAck Refusal(string reason) => new() { errMsg = reason };
}
