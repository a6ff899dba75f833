using Cfg.G;
using cspb;
using LocalServer;
using Logic;
using Plorn.Chat;

namespace Testing;

sealed partial class ScriptedPlayer
{
    /// <summary>Whether the player also uses the rest of the game: letters, tasks, the city, the map, an alliance, the arena.</summary>
    public bool UsesSideFeatures { get; init; }

    void UseSideFeatures()
    {
        if (!UsesSideFeatures) return;

        Claim();
        UseAllianceFeatures();
        SendLineups();
        Train();
        FeedDragon();
        Talk();
        TryArena();
    }

    /// <summary>Claims all rewards that are waiting.</summary>
    void Claim()
    {
        foreach (var box in Me.Mailbox.Letters.Select(letter => letter.boxID).Distinct().ToList())
            Send(new GetAttachmentAllReq { boxID = box });
        if (Me.IsOpen("City_Resource_Mine")) Send(new DepotGetResReq());

        foreach (var task in Me.DayTasks.Tasks.Where(task => task.state == QuestStateFinish).ToList())
            Send(new GetQuestRewardReq { cfgID = task.cfgID });
        if (Me.DayTasks.Tasks is [_, ..])
        {
            foreach (var chest in Tables.All<CQuestChest>())
                Send(new GetQuestChestRewardReq { cfgID = chest.Id });
        }

        var signIn = game.Feature<SignInEventFeature>();
        foreach (var run in game.Feature<EventCalendarFeature>().Today(Me).Where(run => run.Row.Type == (int)signIn.Kind).ToList())
        {
            foreach (var gift in signIn.Waiting(Me, run, 0).ToList())
                Send(new ActvSignInReq { actvID = run.Id, day = gift.Key });
        }
    }

    void UseAllianceFeatures()
    {
        if (!Me.IsOpen("UnlockUnionBtn")) return;

        if (game.Feature<AllianceBookFeature>().AllianceIdOf(Me.Id) == 0) Send(new QuickJoinUnionReq());
        long[] asking = [.. game.Feature<HelpFeature>().List(Me, new()).infos.Select(ask => ask.ID)];
        Send(new UnionHelpReq { IDs = [.. asking] });
        Send(new UnionHelpApplyReq());
        Send(new ReceiveGiftReq
        {
            giftIDs = [.. game.Feature<AllianceGiftFeature>().List(Me, new()).unionGifts.Select(gift => gift.giftID)],
        });
        Send(new UnionTechDonateR8Req { groupId = Tables.All<CUnionTechList>()[0].Id, dTyp = DonateTypeCoin });
        foreach (var task in Tables.All<CNewQuestCommon>()) Send(new DailyQuestRewardReq { cfgID = task.Id });
        foreach (var chest in Tables.All<CNewQuestChest>()) Send(new ChestRewardReq { cfgID = chest.Id });
    }

    /// <summary>Sends the first line-up to one rally a day and otherwise hunting. The second one gathers.</summary>
    void SendLineups()
    {
        if (!Me.IsOpen("UnlockWorldBtn")) return;

        if (Me.City.Place == null) Send(new NewMapCityReq());
        if (Me.Lineups.All[1].HeroIds is [] && StrongestFreeHero() is { } leader)
            Send(new LineupEditReq { list = [new() { index = 1, heroIDs = [leader.heroId] }] });
        Send(new LineupQuickEditSoldiersReq());
        if (Me.Lineups.All[0].IsAtHome && Me.Lineups.All[1] is { HeroIds: not [], SoldierCount: 0 })
            ShareSoldiers();
        if (Me.Lineups.All[0].IsAtHome) Hunt();
        if (Me.Lineups.All[1].IsAtHome) Gather(lineup: 1);
    }

    HeroData? StrongestFreeHero() =>
        Me.Heroes.All.Where(hero => Me.Lineups.Of(hero.heroId) == null && !Tables.IsSymbiont(hero)).MaxBy(hero => hero.power);

    /// <summary>
    /// Gives the second line-up a fifth of the first one's soldiers, until the barracks have trained more. That is enough to gather.
    /// </summary>
    void ShareSoldiers()
    {
        var hunters = Me.Lineups.All[0].Soldiers.ToDictionary(kind => kind.Key, kind => kind.Value - kind.Value / 5);
        long left = Me.Lineups.All[0].SoldierCount - hunters.Values.Sum();
        var (kind, limit) = game.Feature<LineupStrengthFeature>().SoldierLimits(Me, Me.Lineups.All[1]).First();
        Send(new LineupEditSoldiersReq { index = 0, soldiers = hunters });
        Send(new LineupEditSoldiersReq { index = 1, soldiers = { [kind] = Math.Min(left, limit) } });
    }

    void Hunt()
    {
        if (!Me.AllianceTasks.Tallies.ContainsKey(Deed.Rallies) && Me.IsOpen("UnlockUnionRally")
            && game.Feature<RallyFeature>().OpenFor(Me).FirstOrDefault() is { } rally)
        {
            Send(new NewTroopReq { action = MarchActJoinRally, targetID = rally.Id });
            return;
        }

        Send(new NewTroopReq { action = MarchActAttack, targetID = FindMonster() });
    }

    void Gather(int lineup)
    {
        const int nearby = 300;
        if (game.Feature<WildFeature>().FindNear(Me.City.Place!, nearby, IsUseful).MaxBy(point => point.Level) is { } point)
            Send(new NewTroopReq { action = MarchActGather, targetID = point.Id, lineupIndex = lineup });
    }

    /// <summary>Finds a monster of the first type, one level above the best that the player has beaten.</summary>
    long FindMonster()
    {
        const int monsters = 1;
        var search = Tables.All<CR8Search>().First(row => row.Type == monsters);
        int level = Me.Hunts.Best.GetValueOrDefault(search.SearchId) + 1 - Tables.MergeLevelAt(Me.Techs.CastleLevel);
        return game.Feature<MapSearchFeature>().Search(Me, new() { searchID = search.Id, level = level }).results.FirstOrDefault()?.ID ?? 0;
    }

    bool IsUseful(WildThing thing) => thing.IsPoint && WildFeature.CanUse(Me, Tables.Get<CR8Gather>(thing.Row));

    void FeedDragon()
    {
        if (!Me.IsOpen("Drangon_open_chapter")) return;

        Send(new TakeOnlineRewardReq { id = Tables.All<COnlineReward>()[Me.Dragon.GiftsTaken % Tables.All<COnlineReward>().Count].Id });
        Send(new DragonUpgradeReq { quality = 1, times = 1 });
    }

    /// <summary>Trains as many soldiers as the player's food allows, but no more than 80 at a time.</summary>
    void Train()
    {
        const int most = 80;
        if (!Me.IsOpen("City_Castle") || Me.Barracks.IsRunning) return;

        long fed = LEvolution.CostOf(1).Min(cost => PlayerAssetsMgr.I.GetAssetCountByTypID(cost.Typ, cost.Id) / cost.Val);
        if (fed > 0) Send(new SlgCampProduceReq { Count = (int)Math.Min(fed, most) });
    }

    void Talk()
    {
        if (LChatRoomMgr.I.SelfWorldChatRoomID is { } world && LChatRoomMgr.I.IsRoomConnected(world)
            && !LChatMessageMgr.I.GetChannelRecord(world).Any(line => line.isSelfSend))
            LChatMessageMgr.I.SendTextMessage(world, MsgType.PeerToGroup, "Good day to all.");
    }
}
