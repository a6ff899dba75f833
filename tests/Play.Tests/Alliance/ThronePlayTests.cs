namespace Testing;

/// <summary>The war for the throne, from the event page to the king's first decisions.</summary>
public sealed class ThronePlayTests
{
    const string Page = "Root/Content/Pages/UIActivityThroneWar/";

    static ThroneCityInfo Throne => ThroneWarGameData.I.ThroneWarCityInfo!;

    [Fact]
    public void A_player_fights_for_the_throne_and_reigns() => Play.AtStage(33, game =>
    {
        game.Feature<TechFeature>().SetLevels(game.Player, (kind, now) => kind == Cfg.TechType.Castle ? 12 : now);
        game.JoinAlliance();
        Prepare(game);

        game.Within(5, () => ActivityMgr.I.GetActivityByCfgId(ActivityID.ThroneWar)?.Visible == true);
        ActivityMgr.ShowActivityByCfgId(ActivityID.ThroneWar);
        game.Seconds(2);
        Tour.Add("throne-war-1-peace");
        Turn(game, ThroneActStatusBattle);
        game.Seconds(1);
        Tour.Add("throne-war-2-battle");

        game.Click(Page + "GoBtn");
        game.Within(20, () => RMapEntityManager.I.GetEntity(ThroneFeature.Id) != null && !game.IsShown("CloudEffect(Clone)"));
        game.Seconds(2);
        Tour.Add("throne-war-3-map");

        // The throne's towers are only decoration.
        game.ClickOnMap(ThroneFeature.Id + 1);
        game.Within(2, () => game.Toast == "More is coming soon");

        game.ClickOnMap(ThroneFeature.Id);
        game.WaitFor<UIThroneWarBuilding>();
        game.Seconds(.5f);
        Tour.Add("throne-war-4-tapped");
        game.Click("Button/AttackBtn");
        game.Seconds(1);
        game.Click("Button/btn_ye");
        game.Within(600, () => Throne.IsSelfAllianceOccupying);
        game.Seconds(1);
        Tour.Add("throne-war-5-held");

        game.ClickOnMap(ThroneFeature.Id);
        game.WaitFor<UIThroneWarBuilding>();
        game.Click("Button/AssistanceBtn");
        game.WaitFor<UIThroneWarTroopList>();
        game.Seconds(.5f);
        Tour.Add("throne-war-6-garrison");
        PopupManager.I.ClearAllPanel();

        // The previous king had given away all gifts.
        game.Server.Alliances.Get<ThroneBook>().Gifts.AddRange(Enumerable.Range(1, 3).Select(id => new GivenGift(1, id, 0)));
        LThroneWar.I.ReqKingWarGiftCount();

        // The player's line-ups have held the throne for ten minutes and hurt an attacker.
        game.Feature<StrongholdFeature>().AddDamage(ThroneFeature.Id, (game.Player.Id, 10_000_000));
        game.Server.Alliances.Get<ThroneBook>().HeldSince -= 600_000;
        Turn(game, ThroneActStatusBattleAfter);
        game.Within(10, () => Throne.IsSlefAllianceOccupy);
        PopupManager.I.ShowPanel<UIThroneWarKingManage>();
        game.WaitFor<UIThroneWarKingManage>();
        game.Click("Grid/Offical");
        game.WaitFor<UIThroneWarPositionList>();
        game.Within(5, () => game.IsShown("Left/Button"));
        game.Click(game.All("Left/Button")[0]);
        game.WaitFor<UIThroneWarSelectRole>();
        game.Within(5, () => game.All("CheckBox").Length > 0);
        game.Click("Root/Tabs/Tab2");
        game.Seconds(.5f);
        Tour.Add("throne-war-7-choice");

        // The player who did the most damage is listed first.
        game.Click(game.All("CheckBox")[0]);
        game.Click("Root/BtnConfirm");
        game.Within(5, () => Throne.IsThroneWarKing);
        game.Seconds(1);
        Tour.Add("throne-war-8-king");
        Assert.Contains(LPlayer.I.PlayerName, Assert.Single(game.All("Left/Name/Text")).Get<Text>().Value);

        game.Back();
        game.Seconds(.5f);
        game.Click("Grid/Gift");
        game.WaitFor<UIThroneWarGiftList>();
        game.Within(5, () => game.Text("Chest/Desc") == "3/3");

        // A window that was opened from the map closes when a full-screen one opens.
        PopupManager.I.ClearAllPanel();
        game.Seconds(.5f);
        game.ClickOnMap(ThroneFeature.Id);
        game.WaitFor<UIThroneWarBuilding>();
        game.Click("Right_Buttom/ChestBtn");
        game.Within(5, () => WndMgr.IsUIShow<UIHeroChest>() && !PopupManager.I.AnyPopup);
        game.Back();
        game.Seconds(.5f);
        game.ClickOnMap(ThroneFeature.Id);
        game.WaitFor<UIThroneWarBuilding>();
        ActivityMgr.ShowActivityByCfgId(ActivityID.ThroneWar);
        game.Within(5, () => !PopupManager.I.IsOnTop<UIThroneWarBuilding>());
    }, window: true);

    static void Turn(PlayDriver game, ThroneActStatus status)
    {
        game.Feature<ThroneBattleFeature>().GoTo(game.Player, status);
        game.Within(5, () => Throne.actStatus == status);
    }

    /// <summary>Makes the player the leader of their alliance, and invincible.</summary>
    static void Prepare(PlayDriver game)
    {
        game.LeadAlliance();
        foreach (var hero in game.Player.Heroes.All)
            (hero.hp, hero.attack, hero.power) = (100_000_000, 10_000_000, 10_000_000);
    }
}
