/*
 * Plays one TestPlayer at random and keeps a model of its client in the field known. DoRandomDeed
 * draws an entry from Deeds, runs it and lets a second pass. Do, Pass, Buy and Reconnect each hand
 * the received messages on to known; a new way to act must do so too, or Compare would report
 * differences that a real client wouldn't have. Some deeds also check their own outcome, and Train
 * keeps the count that CheckLetters needs.
 */
using Cfg;

namespace LocalServer.Tests;

/// <summary>A player who performs sensible actions in random order while time passes.</summary>
sealed partial class Somebody
{
    const int DrillWhistle = 21113012, DailyPack = 102001;

    readonly TestPlayer player;
    /// <summary>
    /// The deeds make all their random choices with this generator, so one additional draw shifts
    /// every later choice for the same seed.
    /// </summary>
    readonly Random dice;
    readonly List<string> diary = [];

    public Somebody(int stage, int seed)
    {
        dice = new Random(seed);
        player = TestPlayer.AtStage(stage, seed);
        // Set directly, without a message to the client. It must therefore precede Begin, which
        // logs in and asks for the assets.
        Me.Assets[AssetType.Vm, CfgConst.FoodId] = 20_000;
        Begin();
    }

    Player Me => player.Player;

    /// <inheritdoc cref="TestPlayer.Copy"/>
    public TestPlayer Copy() => player.Copy();

    public void DoRandomDeed()
    {
        var (name, deed) = Deeds[dice.Next(Deeds.Length)];
        // Noted before the deed runs, because Do adds refusals to the last entry and failed checks
        // print the diary.
        diary.Add(name);
        deed();
        Pass(1);
    }

    (string Name, Action Do)[] Deeds => field ??=
    [
        ("waits 7 s", () => Pass(7)),
        ("waits 50 s", () => Pass(50)),
        ("waits 10 min", () => Pass(600)),
        ("waits 3 h", () => Pass(3 * 3600)),
        ("wins a stage", () => Do(new AdventureStageFinishReq
        {
            process = new() { pass = true, curStage = Me.Progress.Stage, killNum = { [1] = int.MaxValue, [2] = int.MaxValue } },
        })),
        ("draws a soldier", () => Do(new RandomSoliderReq { id = 1 })),
        ("merges", () => Do(new CampAutoComposeReq())),
        ("trains soldiers", Train),
        ("fills all line-ups", () => Do(new LineupQuickEditSoldiersReq())),
        ("raises a hero", () => Do(new HeroLvlUpReq { heroID = Any(Me.Heroes.All)?.heroId ?? 0 })),
        ("draws a hero", () => Do(new HeroLotteryReq { lotteryId = 2, Times = 1, costType = 1 })),
        ("researches", () => Do(new ResearchCityTechReq { techTypeId = Any(Me.Tables.All<CR8Tech>().Select(row => row.Type).Distinct()) })),
        ("uses a drill whistle", () => Do(new ItemStoreBuyUseReq
        {
            cfgID = 28, count = 1, item = new() { CfgID = DrillWhistle, count = 1 },
        })),
        ("uses an item", UseItem),
        ("goes hunting", () => March(MarchActAttack)),
        ("gathers", () => March(MarchActGather)),
        ("calls somebody home", () => Do(new RecallMarchReq { entityID = Any(Me.Marches.All)?.Id ?? 0 })),
        ("uses up the reserve", UseUpReserve),
        ("loses the connection", () => Reconnect(dice.Next(20, 800))),
        ("takes the VIP gift", () => Claim(new VipFreeRewardReq())),
        ("empties the depots", () => Claim(new DepotGetResReq())),
        ("takes the dragon's gift", () => Claim(new TakeOnlineRewardReq
        {
            id = Me.Dragon.GiftsTaken % Me.Tables.All<COnlineReward>().Count + 1,
        })),
        ("helps others", () => Do(new UnionHelpReq
        {
            IDs = [.. player.Feature<HelpFeature>().List(Me, new UnionHelpListReq()).infos.Select(ask => ask.ID)],
        })),
        ("asks for help", () => Do(new UnionHelpApplyReq())),
        ("donates", () => Do(new UnionTechDonateR8Req
        {
            groupId = Me.Tables.All<CUnionTechList>()[0].Id, dTyp = DonateTypeCoin,
        })),
        ("buys something", () => Do(new ItemStoreBuyReq { cfgID = dice.Next(1, 9), count = 1 })),
        ("buys a pack", BuyPack),
        ("scouts", () => Do(new NewScoutReq { targetID = MapIds.CityOf(NeighbourFeature.FirstId + dice.Next(300)) })),
        ("raids a neighbour", () => Do(new NewTroopReq
        {
            action = MarchActAttack, targetID = MapIds.CityOf(NeighbourFeature.FirstId + dice.Next(300)),
        })),
        ("starts a rally", () => March(MarchActRally)),
        ("joins a rally", () => Do(new NewTroopReq
        {
            action = MarchActJoinRally, targetID = player.Feature<RallyFeature>().OpenFor(Me).FirstOrDefault()?.Id ?? 0,
        })),
        ("feeds the dragon", () => Do(new DragonUpgradeReq { quality = 1, times = 1 })),
        ("raises a kind of soldier", () => Do(new SoldierUpgradesReq { soldierType = dice.Next(1, 5), times = 5 })),
        ("puts on the best equipment", () => Do(new HeroEquipWearQuicklyReq { ID = Any(Me.Heroes.All)?.heroId ?? 0, isWear = true })),
        ("takes the alliance's gifts", () => Claim(new ReceiveGiftReq
        {
            giftIDs = [.. player.Feature<AllianceGiftFeature>().List(Me, new()).unionGifts.Select(gift => gift.giftID)],
        })),
        ("claims a task", () => Do(new GetQuestRewardReq
        {
            cfgID = Me.DayTasks.Tasks.Find(task => task.state == QuestStateFinish)?.cfgID ?? 0,
        })),
        ("opens all letters", () => Do(new GetAttachmentAllReq { boxID = Any(Me.Mailbox.Letters)?.boxID ?? 0 })),
    ];

    /// <summary>
    /// Sends a request and lets the client hear the outcome. A refusal doesn't fail the test, since
    /// deeds are drawn without regard to whether they are possible; some send the id 0 if there is
    /// nothing to act on. The result code is added to the diary, as in "merges (7)".
    /// </summary>
    void Do(IMessage request)
    {
        player.Send(request);
        known.Hear(player.Received, Me.NowMilliseconds);
        foreach (var refusal in player.Received.OfType<IResultMessage>().Where(answer => answer.Result != ErrCodeSuccess))
            diary[^1] += $" ({refusal.Result})";
    }

    /// <summary>The game stays open, but receives nothing for a day.</summary>
    public void SleepForDay()
    {
        Buy(DailyPack);
        Pass(1);
        diary.Add("sleeps for a day");
        Reconnect(24 * 3600);
    }

    /// <summary>
    /// Everything that arrives during the wait is heard as of its end, even if it was sent earlier.
    /// </summary>
    void Pass(int seconds)
    {
        player.Pass(seconds);
        known.Hear(player.Received, Me.NowMilliseconds);
    }

    /// <summary>Claims something free, and checks that the player gets exactly what the answer lists.</summary>
    void Claim(IMessage request)
    {
        // Has to be taken before the request, as Since later subtracts it from the new amounts.
        var before = Purse();
        Do(request);

        // Collects each property of the type List<TypIDVal>, whatever its name, so that Claim
        // works for different answers. Single demands that there is just one answer to read from.
        // If it lists nothing, the purse must not have changed. Expect adds up entries of the same
        // id, so two entries of 5 match a gain of 10.
        var told = player.Received.OfType<IResultMessage>().SelectMany(answer => answer.GetType().GetProperties())
            .Where(part => part.PropertyType == typeof(List<TypIDVal>))
            .SelectMany(part => (List<TypIDVal>)part.GetValue(player.Received.OfType<IResultMessage>().Single())!);
        Expect(told, Since(before));
    }

    /// <summary>Checks that the reserve shown on the main screen can really be used.</summary>
    void UseUpReserve()
    {
        // Takes the first line-up that is at home and has a hero. Without one, there is nothing to
        // check.
        int index = Me.Lineups.All.FindIndex(troop => troop.IsAtHome && troop.HeroIds is [_, ..]);
        if (index < 0) return;

        var troop = Me.Lineups.All[index];
        int kind = Me.Tables.RowOf(Me.Heroes.Find(troop.HeroIds[0])!).SoldiersType;
        long room = Me.Heroes.Find(troop.HeroIds[0])!.soldierLimit;
        // The request sets the new total of the line-up, so its present soldiers count as well.
        // With a limit of 500, a reserve of 120 and 200 in the line-up, it asks for 320. The
        // reserve is the client's own figure, not the server's: if it were too high, the server
        // would have to refuse.
        long most = known.Reserve(Me.NowMilliseconds) + troop.SoldierCount;
        Do(new LineupEditSoldiersReq { index = index, soldiers = new() { [kind] = Math.Min(room, most) } });
        Assert.True(player.Got<LineupEditSoldiersAck>().err == ErrCodeSuccess, string.Join(", ", diary));
    }

    void Train()
    {
        Do(new SlgCampProduceReq { Count = 40 });
        // Only accepted orders count, because CheckLetters expects the former soldiers plus those
        // ordered minus the fallen: 1000 + 40 - 15 must be 1025.
        if (player.Got<SlgCampProduceAck>().err == ErrCodeSuccess) ordered += 40;
    }

    void BuyPack()
    {
        // Buy sends no request that could be refused, so packs that have reached their limit are
        // left out here.
        var onSale = player.Feature<GiftFeature>().List(Me, new()).giftsMap.Values
            .SelectMany(group => group.gifts).Where(pack => pack.Bought < pack.BuyLimit);
        Buy(Any(onSale)!.id);
    }

    void Buy(int pack)
    {
        // Deliver is called directly rather than by a request. Clearing the list keeps the client
        // from hearing earlier messages a second time.
        player.Received.Clear();
        player.Feature<GiftFeature>().Deliver(Me, pack);
        known.Hear(player.Received, Me.NowMilliseconds);
    }

    void Reconnect(int secondsAway)
    {
        player.Reconnect(secondsAway);
        // Must come before Hear, or buffs that were announced on reconnecting would be dropped
        // again.
        known.ResetForReconnect();
        known.Hear(player.Received, Me.NowMilliseconds);
        // These are fewer questions than at a login: heroes and store offers, for example, aren't
        // requested. Changes to them must arrive unasked, or Compare finds a difference.
        Ask(player, known, reconnectQuestions);
    }

    void UseItem()
    {
        // Only items that the player still has and whose row has a positive Use qualify. If there
        // are none, the deed does nothing.
        var owned = Me.Assets.Kept.Where(own => own.Typ == AssetType.Item && Me.Assets[own.Typ, own.Id] > 0
            && Me.Tables.Find<CItem>(own.Id) is { Use: > 0 }).ToList();
        if (owned is [_, ..]) Do(new UseItemReq { items = [new() { CfgID = Any(owned).Id, count = 1 }] });
    }

    void March(MarchAct action)
    {
        const int nearby = 60;
        if (Me.City.Place is not { } home) return;

        bool gathers = action == MarchActGather;
        // Gathering needs a point that the player can use; the other actions take only targets
        // that aren't points.
        var target = player.Feature<WildFeature>().FindNear(home, nearby, thing =>
            thing.IsPoint == gathers && (!gathers || WildFeature.CanUse(Me, Me.Tables.Get<CR8Gather>(thing.Row)))).FirstOrDefault();
        // FindIndex returns -1 if no line-up is free. The request then goes out with line-up 0,
        // and the answer is up to the server.
        int lineup = Math.Max(0, Me.Lineups.All.FindIndex(troop => troop.IsAtHome && troop.HeroIds is [_, ..]));
        if (target != null)
            Do(new NewTroopReq { action = action, targetID = target.Id, lineupIndex = lineup });
    }

    /// <summary>
    /// Returns null, or the zero value of a value type, for an empty sequence, and then draws no
    /// number.
    /// </summary>
    T? Any<T>(IEnumerable<T> things) => things.ToArray() is [_, ..] all ? all[dice.Next(all.Length)] : default;
}
