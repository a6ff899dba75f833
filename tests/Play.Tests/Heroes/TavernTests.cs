namespace Testing;

/// <summary>Drawing heroes, from the tavern in the city to the hero in the list.</summary>
public sealed class TavernTests
{
    const string Tavern = "BuildingClickNode/BuildingTouch_5", FreeDraw = "AdvanceItem/BtnRoot/BtnFreeOne",
        TenDraw = "AdvanceItem/BtnRoot/BtnTen";
    const string Back = "Card/back", Face = "Card/card_bg", Close = "Buttom/BtnSure";

    [Theory]
    [InlineData(11, false)]
    [InlineData(12, true)]
    public void An_idle_player_is_led_to_the_free_draw_once_the_tavern_is_unlocked(int stage, bool isLed) => Play.AtStage(stage, game =>
        Assert.Equal(isLed, AIGuidManage.I.DoAIGuid()));

    [Fact]
    public void Two_free_draws_yield_two_heroes_at_level_1() => Play.AtStage(12, game =>
    {
        int before = game.Player.Heroes.All.Count();
        game.Click("Menu/Skill");
        game.Seconds(1);
        Assert.True(game.IsShown("BuildingTitle_5/RedIcon"));
        game.Click(Tavern);
        game.WaitFor<UIHero_Upgrade_RecruitHero>();
        game.Seconds(1);
        Tour.Add("tavern");

        foreach (string draw in (string[])[FreeDraw, "NormalItem/BtnRoot/BtnFreeOne"])
        {
            if (draw != FreeDraw) game.Click("NormalItem/BtnSwitch");
            game.Click(draw);
            game.Seconds(.4f);
            Tour.Add("tavern-pours");
            game.WaitFor<UIHero_CardOne>();
            game.Seconds(.5f);
            Tour.Add("tavern-card-back");
            game.Click(Back);
            game.Within(10, () => game.IsShown(Close));
            Tour.Add("tavern-card-face");
            game.Click(Close);
            game.Seconds(.5f);
            Assert.False(game.IsShown(draw));
        }

        var drawn = game.Player.Heroes.All.Skip(before).ToList();
        Assert.Equal([1, 1], drawn.Select(hero => hero.level));
        Assert.Equal(drawn.Select(hero => hero.heroId), drawn.Select(hero => HeroGameData.I.GetHeroById(hero.heroId)!.HeroId));
    }, window: true);

    [Fact]
    public void An_extra_click_after_a_free_draw_spends_no_ticket() => Play.AtStage(12, game =>
    {
        OpenWithTickets(game, 0);
        game.Grant(Amount.Item(CfgConst.AdvancedTicketId));
        var place = game.PositionOf(FreeDraw);
        game.Tap(place);
        game.WaitFor<UIHero_CardOne>();
        while (PopupManager.I.IsOnTop<UIHero_CardOne>()) TapAndWait();

        TapAndWait();
        Assert.Equal(1, HeroPool.Advanced.Tickets);

        game.Seconds(1);
        TapAndWait();
        Assert.Equal(0, HeroPool.Advanced.Tickets);

        void TapAndWait()
        {
            game.Tap(place);
            game.Seconds(.4f);
        }
    });

    [Fact]
    public void The_line_ups_lead_to_the_tavern_only_once_it_is_unlocked() => Play.AtStage(9, game =>
    {
        PopupManager.I.ShowLayer<UIChangeHero>(new UIChangeHero.CreateData());
        game.Click("SaveInfo/BtnGoto");
        game.Within(2, () => game.Toast != "");
        Assert.Null(PopupManager.I.FindPopup<UIHero_Upgrade_RecruitHero>());

        game.Player.Progress.Stage = 12;
        game.Player.Send(new AdventureInfoChangeNtf());
        game.Within(3, () => MenuOepnUtils.CheckFuncOpenState("City_Tavern"));
        game.Click("SaveInfo/BtnGoto");
        game.WaitFor<UIHero_Upgrade_RecruitHero>();
    });

    [Fact]
    public void Ten_cards_can_be_turned_one_by_one_or_all_at_once() => Play.AtStage(12, game =>
    {
        OpenWithTickets(game, 10);
        game.Click(TenDraw);
        game.Within(3, () => game.IsShown("Buttom/BtnQuick"));
        game.Seconds(.6f);
        Tour.Add("tavern-ten-backs");

        // While a rare hero is presented, the other cards can't be turned over.
        int plain = game.Player.Heroes.All.TakeLast(10).ToList()
            .FindIndex(hero => CH<CR8Hero>.I(hero.cfgId)!.HeroType < (int)Game.Utils.HeroType.Purple);
        game.Click($"Rows/{plain}/Card/Card/back");
        game.Seconds(.3f);
        game.Click("Buttom/BtnQuick");
        game.Seconds(1.4f);
        Tour.Add("tavern-ten-turning");
        game.Click("Buttom/BtnSkip");
        for (int stages = 0; !game.IsShown("Buttom/BtnClose") && stages < 100; stages++)
        {
            game.Seconds(.5f);
            if (!game.IsShown("UIHero_RareCard_Show/Root/BtnClose")) continue;

            Tour.Add("tavern-stage");
            game.Click("UIHero_RareCard_Show/Root/BtnClose");
        }

        Tour.Add("tavern-ten-faces");
        game.Click("Rows/3/Card/Card/card_bg");
        game.WaitFor<UIChapterAwardPopHero>();
    }, window: true);

    [Fact]
    public void Escape_doesnt_skip_a_drawn_hero() => Play.AtStage(12, game =>
    {
        OpenWithTickets(game, 11);
        game.Click("AdvanceItem/BtnRoot/BtnOne");
        game.WaitFor<UIHero_CardOne>();
        game.Seconds(.5f);
        game.Back();
        game.Click(Back);
        game.Frames(2);
        game.Click("Buttom/Button_skip");
        game.Back();
        game.Seconds(1.5f);

        game.Click(TenDraw);
        game.Seconds(.5f);
        game.Back();
        game.WaitFor<UIHero_CardTen>();
        game.Back();
        game.Within(3, () => game.IsShown("Buttom/BtnQuick"));
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_lost_connection_loses_no_ticket_and_no_hero(bool answered) => Play.AtStage(12, game =>
    {
        OpenWithTickets(game, 10);
        int before = game.Player.Heroes.All.Count();
        if (answered)
            game.Script.CutBefore<HeroLotteryAck>();
        else
            game.Script.CutBefore<HeroLotteryReq>();

        game.Click(TenDraw);
        game.Restart();
        game.UntilHud();

        int drawn = answered ? 10 : 0;
        Assert.Equal(
            (before + drawn, 10 - drawn), (HeroGameData.I.CurHeroCount, PlayerAssetsMgr.I.GetItemCountByID(CfgConst.AdvancedTicketId)));
    });

    [Fact]
    public void The_draw_buttons_stay_hidden_behind_open_cards_after_a_reconnect() => Play.AtStage(12, game =>
    {
        OpenWithTickets(game, 10);
        game.Click(TenDraw);
        game.Within(3, () => game.IsShown("Buttom/BtnQuick"));

        game.ResumeWithoutConnection();

        Assert.True(game.IsShown("Buttom/BtnQuick"));
        Assert.False(game.IsShown(TenDraw));
    });

    [Fact]
    public void After_a_refusal_the_next_draw_works() => Play.AtStage(12, game =>
    {
        OpenWithTickets(game, 0);
        game.Script.Replace<HeroLotteryAck>(_ => new HeroLotteryAck { err = ErrCodeHeroHeroLotteryCD });
        game.Click(FreeDraw);
        game.Seconds(1.5f);
        Assert.Equal(LocalizationMgr.Get("ERRCODE_heroherolotterycd"), game.Toast);

        game.Click("NormalItem/BtnSwitch");
        game.Click("NormalItem/BtnRoot/BtnFreeOne");
        game.WaitFor<UIHero_CardOne>();
    });

    [Fact]
    public void Many_draws_leave_nothing_behind() => Play.AtStage(12, game =>
    {
        OpenWithTickets(game, 40);
        game.Player.HeroDraws.Luck = 0; // A full chest would show a red dot.
        DrawOnce();
        DrawOnce();
        int timers = NTimer.Count;
        var objects = Objects();
        for (int i = 0; i < 20; i++) DrawOnce();

        Assert.Equal(objects, Objects());
        Assert.Equal(timers, NTimer.Count);

        void DrawOnce()
        {
            game.Click("AdvanceItem/BtnRoot/BtnOne");
            game.WaitFor<UIHero_CardOne>();
            game.Click(Back);
            game.Frames(2);
            game.Click("Buttom/Button_skip");
            game.Click(Close);
            game.Seconds(1.5f);
        }

        static List<string> Objects()
        {
            var root = PopupManager.I.FindPopupFromPool<UIHero_CardOne>()!.SceneObject;
            while (root.Parent is { } parent) root = parent;
            return [.. root.AllBelow<Transform>().Select(each => each.SceneObject.Name)];
        }
    });

    [Fact]
    public void A_chosen_hero_is_requested_once_and_shown_even_if_the_chest_was_closed_meanwhile() => Play.AtStage(12, game =>
    {
        const string claim = "Card(Clone)/button", agree = "ButtonGroup/BtnGoldM1";
        game.Player.HeroDraws.Luck = 2 * TableSet.Current.LuckyChestPrice;
        OpenWithTickets(game, 0);
        game.Click("HideRoot/GoldBox");
        game.WaitFor<UIHero_Lucky_Chest>();
        game.Seconds(.5f);

        game.Script.Delay<HeroLotteryChooseAck>(2);
        game.Click(game.All(claim)[0]);
        game.Click(agree);
        game.Seconds(.5f);
        game.Click(game.All(claim)[0]);
        game.Seconds(.5f);
        Assert.False(game.IsShown(agree));

        game.Back();
        game.WaitFor<UIGetRewardList>();
    });

    static void OpenWithTickets(PlayDriver game, int count)
    {
        game.Grant([Amount.Item(CfgConst.AdvancedTicketId, count)]);
        if (count > 0) game.Player.HeroDraws.Advanced.lastReceivedSecTs = game.Player.NowSeconds;
        MessageMgr.Send(new GetHeroListReq());
        PopupManager.I.ShowLayer<UIHero_Upgrade_RecruitHero>(new UIHero_Upgrade_RecruitHeroData());
        game.WaitFor<UIHero_Upgrade_RecruitHero>();
        game.Seconds(1);
    }
}
