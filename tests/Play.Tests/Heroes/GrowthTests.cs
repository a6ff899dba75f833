namespace Testing;

/// <summary>Upgrades of heroes, such as equipment, stars, rebirth and the altar, played on the real screens.</summary>
public sealed class GrowthTests
{
    const int Ferrywoman = 1005007, Lamplighter = 1005001, Understudy = 1005021, Gravedigger = 1005009;
    const string FirstSlot = "costItem1/HeroItemNew", Stars = "Menu/Btn4", Altar = "Menu/Btn1", Hero = "Menu/Btn2";

    [Fact]
    public void At_stage_11_one_tap_equips_the_hero() => WithHero(11, Ferrywoman, (game, hero) =>
    {
        long power = hero.power;
        Assert.True(game.IsShown("EquipItem1/RedIco"));

        game.Click("OneKeyPutOnEquipBtn");
        game.Seconds(.5f);

        Assert.All(hero.equips, piece => Assert.True(piece > 0));
        Assert.True(hero.power > power);
        Assert.True(game.IsShown("PowerChangeTips"));
        Assert.False(game.IsShown("EquipItem1/RedIco"));
    });

    [Fact]
    public void A_duplicate_hero_is_turned_into_a_star_and_the_hero_keeps_its_cell() => WithHero(13, Ferrywoman, (game, hero) =>
    {
        var twin = Add(game, Ferrywoman);
        twin.level = 5;
        long power = hero.power;
        int place = Array.IndexOf(game.Player.Camp.Cells, hero.heroId);
        Assert.True(place >= 0);

        OpenStarConfirmation(game, hero, twin);
        Tour.Add("heroes-star-asked");
        game.Click("Root/UpStarButton");
        game.Within(2, () => game.IsShown("Content/LevelLimit"));
        game.Seconds(3.5f);
        Tour.Add("heroes-star-won");

        Assert.Equal(Ferrywoman + 1000, hero.cfgId);
        Assert.True(hero.power > power);
        Assert.Null(game.Player.Heroes.Find(twin.heroId));
        Assert.Equal(hero.heroId, game.Player.Camp.Cells[place]);

        // The cost of the consumed hero's levels is refunded, and flies into counters that only appear for this.
        game.Click("BG/NewBG");
        game.WaitFor<UI.UIGetRewardList>();
        game.Seconds(.5f);
        game.Back();
        game.Within(2, () => game.IsShown("Root/TopResourceEx"));
        Tour.Add("heroes-star-refund");
        game.Within(5, () => !game.IsShown("Root/TopResourceEx"));
    }, window: true);

    /// <summary>Stages are won in the background while this page is open, and some award a hero.</summary>
    [Fact]
    public void A_hero_who_joins_while_the_star_page_is_open_can_be_consumed_there() => WithHero(13, Ferrywoman, (game, hero) =>
    {
        game.Click(Stars);
        game.Seconds(.6f);

        Offer(game, hero, twin: Add(game, Ferrywoman));

        game.Within(2, () => game.IsShown("Root/UpStarButton"));
    });

    [Fact]
    public void The_roster_beside_the_star_page_removes_consumed_heroes() => WithHero(41, Ferrywoman, (game, _) =>
    {
        game.Resize(1920, 1080);
        game.Back();
        KeepHighest(game, 8); // The roster only creates cards for visible heroes.
        foreach (int row in new[] { Lamplighter, Lamplighter }) Add(game, row);
        game.Click("Menu/Hero");
        game.WaitFor<UIHeroMainPop>();
        game.Seconds(1);
        int before = game.Player.Heroes.All.Count();
        Assert.Equal(before, CardsInRoster());

        game.Click(Stars);
        game.Click("0-0/Hero1");
        game.Seconds(.5f);
        Tour.Add("wide-heroes-stars");
        Assert.True(game.IsShown("ListBG/CostNode")); // The hero to upgrade is chosen in the roster.
        Assert.False(game.IsShown("ListBG/Scroll"));

        // The heroes to consume are chosen in the roster as well, and can be deselected there.
        game.Click("CostItems/tarItem");
        var cards = game.All("0-2").Concat(game.All("0-1")).SelectMany(line => line.AllBelow<UIHeroListNewItem>(inactive: false)).ToList();
        game.Click(cards[0].SceneObject);
        game.Seconds(.3f);
        var fitting = game.All("mark2").First(mark => mark.IsActiveInScene);
        game.Click(fitting.Parent!);
        game.Seconds(.3f);
        Tour.Add("wide-heroes-star-paid");
        Assert.True(game.All("mark3").Any(mark => mark.IsActiveInScene));
        game.Click("CostItems/tarItem");

        game.Click("OneKeyStarUpBtn");
        game.Seconds(.6f);
        game.Click("Root/Btn");
        game.Seconds(1);
        Tour.Add("wide-heroes-used-up");

        Assert.True(game.Player.Heroes.All.Count() < before);
        Assert.Equal(game.Player.Heroes.All.Count(), CardsInRoster());

        int CardsInRoster() => Enumerable.Range(1, 4).Sum(column => game.All($"Hero{column}/Name").Count());
    }, window: true);

    [Fact]
    public void A_hero_upgraded_together_with_others_is_shown_with_their_own_level() => WithHero(41, Ferrywoman, (game, _) =>
    {
        for (int i = 0; i < 8; i++) Add(game, Lamplighter); // enough to pay for a star
        game.Click(Stars);
        game.Click("OneKeyStarUpBtn");
        game.Seconds(.6f);
        var plan = (UIHeroOneKeyUpStarData)PopupManager.I.FindPopup<UIHeroOneKeyUpStar>()!.Data!;
        var hero = game.Player.Heroes.Find(plan.upStarList[0].mainHeroId)!;
        var row = game.Player.Tables.RowOf(hero);
        var newcomer = Add(game, game.Player.Tables.HeroAtStar(row, row.StarRating + 1)); // like the upgraded hero, except for the level

        game.Click("Root/Btn");
        game.WaitFor<UIGetRewardList>();
        game.Seconds(1);
        Tour.Add("heroes-risen");

        Assert.Equal(newcomer.cfgId, hero.cfgId);
        Assert.NotEqual(newcomer.level, hero.level);
        var texts = PopupManager.I.FindPopup<UIGetRewardList>()!.sceneObject.AllBelow<Text>(inactive: false).Select(text => text.Value);
        Assert.Contains(UIHeroNewUtils.LevelText(hero.level), texts);
    }, window: true);

    [Fact]
    public void A_hero_in_a_line_up_isnt_consumed_with_others_without_a_question() => WithHero(41, Ferrywoman, (game, _) =>
    {
        for (int i = 0; i < 8; i++) Add(game, Lamplighter);
        game.Click(Stars);
        game.Click("OneKeyStarUpBtn");
        game.Seconds(.6f);
        var plan = (UIHeroOneKeyUpStarData)PopupManager.I.FindPopup<UIHeroOneKeyUpStar>()!.Data!;
        long serving = plan.upStarList[0].costHeroList[0];
        game.Player.Lineups.All[0].HeroIds = [serving];
        game.Feature<LineupFeature>().Notify(game.Player);
        game.Frames(3);

        game.Click("Root/Btn");
        game.WaitFor<UIMsgBox>();
        game.Seconds(.5f);
        Tour.Add("heroes-serving");
        string name = LocalizationMgr.Get(HeroGameData.I.GetHeroById(serving)!.HeroCfg!.Name)!;
        var texts = PopupManager.I.FindPopup<UIMsgBox>()!.sceneObject.AllBelow<Text>(inactive: false).Select(text => text.Value);
        Assert.Contains(texts, text => text.Contains(name));
        Assert.NotNull(game.Player.Heroes.Find(serving));

        game.Click(game.Node("ButtonGroup").Children.Last(button => button.Active));
        game.WaitFor<UIGetRewardList>();
        Assert.Null(game.Player.Heroes.Find(serving));
    }, window: true);

    [Fact]
    public void A_refused_star_frees_the_window() => WithHero(13, Ferrywoman, (game, hero) =>
    {
        var twin = Add(game, Ferrywoman);
        OpenStarConfirmation(game, hero, twin);

        twin.Lock = true;
        game.Click("Root/UpStarButton");
        game.Seconds(.5f);
        Assert.False(string.IsNullOrEmpty(game.Toast));

        game.Click("Title/CloseBtn");
        game.Seconds(.5f);
        Assert.False(game.IsShown("Root/UpStarButton"));
    });

    [Fact]
    public void Pressing_Escape_during_a_star_upgrade_still_shows_the_result() => WithHero(13, Ferrywoman, (game, hero) =>
    {
        OpenStarConfirmation(game, hero, Add(game, Ferrywoman));
        game.Script.Delay<HeroStepsUpgradeAck>(1.5f);
        game.Click("Root/UpStarButton");

        game.Back();
        game.Back();

        game.Within(3, () => game.IsShown("Content/LevelLimit"));
    });

    /// <summary>Otherwise the question would show the previous hero, and consume those that the player has taken back.</summary>
    [Fact]
    public void Undoing_the_selection_before_the_preview_arrives_asks_no_question() => WithHero(13, Ferrywoman, (game, hero) =>
    {
        var twin = Add(game, Ferrywoman);
        game.Script.Delay<HeroStepsUpgradeAck>(2);
        game.Click(Stars);
        game.Seconds(.6f);
        Offer(game, hero, twin);
        game.Seconds(.5f);
        game.Click("CostItems/tarItem");
        game.Seconds(3);
        Assert.False(game.IsShown("Root/UpStarButton"));

        Offer(game, hero, twin);
        game.Within(2, () => game.IsShown("Root/UpStarButton"));
    });

    [Fact]
    public void A_star_upgrade_whose_answer_was_lost_unlocks_the_window_after_the_reconnect() => WithHero(13, Ferrywoman, (game, hero) =>
    {
        OpenStarConfirmation(game, hero, Add(game, Ferrywoman));

        game.Script.Drop<HeroStepsUpgradeAck>();
        game.Click("Root/UpStarButton");
        game.ResumeWithoutConnection();

        game.Click("Title/CloseBtn");
        game.Seconds(.5f);
        Assert.False(game.IsShown("Root/UpStarButton"));

        // Otherwise the page would keep offering heroes that are already consumed, and each request would be refused.
        Assert.Equal(
            game.Player.Heroes.All.Select(each => (each.heroId, each.cfgId)),
            Game.Data.HeroGameData.I.GetHaveHeroList().Select(each => (each.HeroId, each.ModelId)));
        Assert.All(
            HeroCellsOf<UIHeroMain_Page4_HeroItem>(game, cell => cell.heroObj?.HeroId),
            cell => Assert.NotNull(game.Player.Heroes.Find(cell.HeroId ?? 0)));
    });

    /// <summary>Selects a new hero for the altar, without sending them there yet.</summary>
    static HeroData ChooseForAltar(PlayDriver game)
    {
        var newcomer = Add(game, Lamplighter);
        game.Click(Altar);
        game.Seconds(.6f);
        game.Click(game.All("Slot/Empty")[0]);
        game.Seconds(.6f);
        game.Click(CardOf(game, newcomer));
        return newcomer;
    }

    [Fact]
    public void A_hero_sent_to_the_altar_as_the_connection_broke_is_shown_there_afterwards() => WithHero(41, Ferrywoman, (game, _) =>
    {
        var newcomer = ChooseForAltar(game);
        game.Script.Drop<HeroAltarAddHeroAck>();
        game.Click("Root/OkBtn");

        game.ResumeWithoutConnection();

        Assert.True(game.Player.IsInAltar(newcomer));
        game.Within(3, () => HeroCellsOf<UIHeroMain_Page1_HeroItem>(game, cell => cell.HeroId)
            .Any(cell => cell.HeroId == newcomer.heroId));
    });

    [Fact]
    public void Neither_a_hero_being_sent_to_the_altar_nor_the_chosen_slot_is_offered_again() => WithHero(41, Ferrywoman, (game, _) =>
    {
        var newcomer = ChooseForAltar(game);
        game.Script.Delay<HeroAltarAddHeroAck>(2);
        game.Click("Root/OkBtn");
        game.Click(game.All("Slot/Empty")[0]);
        game.Seconds(.5f);
        Assert.Null(PopupManager.I.FindPopup<UIHeroMainPage1HeroSelect>());

        game.Click(game.All("Slot/Empty")[1]);
        Assert.Contains(newcomer.heroId, OfferedHeroes());

        game.Within(3, () => !OfferedHeroes().Contains(newcomer.heroId));

        IEnumerable<long?> OfferedHeroes() =>
            HeroCellsOf<UIHeroMain_Page1_HeroSelectItem>(game, cell => cell.HeroId).Select(cell => cell.HeroId);
    });

    [Fact]
    public void A_hero_added_to_an_altar_slot_out_of_view_appears_in_no_other_slot() => WithHero(41, Ferrywoman, (game, _) =>
    {
        const string places = "Page1/ListBG/Scroll";
        var newcomer = ChooseForAltar(game);
        game.Script.Delay<HeroAltarAddHeroAck>(3);
        game.Click("Root/OkBtn");

        game.Wheel(places, -15);
        game.WaitFor<UIHeroMainPage1HeroLevelUp>();
        Assert.DoesNotContain(newcomer.heroId, VisibleHeroes());

        game.Seconds(.6f);
        game.TapTopEdge();
        game.Seconds(.6f);
        game.Wheel(places, 15);
        Assert.Contains(newcomer.heroId, VisibleHeroes());

        IEnumerable<long?> VisibleHeroes() => HeroCellsOf<UIHeroMain_Page1_HeroItem>(game, cell => cell.HeroId)
            .Where(cell => cell.Node.IsActiveInScene).Select(cell => cell.HeroId);
    });

    [Fact]
    public void The_price_of_a_level_is_red_until_there_is_enough_experience() => WithHero(11, Ferrywoman, (game, _) =>
    {
        const int experience = CfgConst.HeroExpId;
        var price = game.Node("Upgrade/Coin").Get<Text>();
        var assets = game.Feature<AssetFeature>();
        assets.Pay(game.Player, Amount.HeroExp(game.Player.Assets["vm", experience]));
        game.Frames(5);
        Assert.Equal(Theme.Color("bad"), price.Color);

        assets.Grant(game.Player, Amount.HeroExp(100_000));
        game.Frames(5);
        Assert.Equal(Theme.Color("ink"), price.Color);
    });

    [Fact]
    public void The_full_card_shows_the_heros_maximum_and_leads_back() => WithHero(41, Gravedigger, (game, hero) =>
    {
        game.Click("Page2/Top/GradeIcon");
        game.WaitFor<UI.HeroShowView>();
        game.Seconds(.5f);
        Tour.Add("heroes-full-card");
        long top = game.Feature<HeroFeature>().Preview(game.Player, hero, later => later.level = 100).power;
        Assert.Equal($"{top:N0}", game.Text("Middle/Power/Text"));

        game.Click("Skill/Item/0");
        game.Seconds(.5f);
        Assert.DoesNotContain("Opens at", game.Text("TopInfo/Desc/Text"));
        game.TapTopEdge();
        game.Seconds(.5f);

        game.Click("Buttom/Add");
        game.Seconds(1);

        Assert.Equal(hero.heroId, PopupManager.I.FindPopup<UIHeroMainPop>()!.GetCurHeroData()!.HeroId);
    }, window: true);

    [Fact]
    public void The_full_card_of_a_hero_not_yet_owned_leads_to_where_they_are_found() => Play.AtStage(14, game =>
    {
        const int stargazer = 1005012;
        game.CloseOffers();
        game.SkipGuides();
        PopupManager.I.ShowPanel<HeroInfoPreview>(new HeroInfoPreviewData { heroCfgId = stargazer });
        game.WaitFor<HeroInfoPreview>();
        game.Click("Top/GradeIcon");
        game.WaitFor<UI.HeroShowView>();

        game.Click("Middle/Button");
        game.WaitFor<UIHero_Upgrade_RecruitHero>();

        Assert.Equal(typeof(UIHero_Upgrade_RecruitHero), PopupManager.I.Top?.ClassType);
    });

    [Fact]
    public void The_tavern_isnt_listed_as_a_source_of_a_hero_who_soon_joins_by_stage() => Play.AtStage(45, game =>
    {
        const int stargazer = 1005012;
        string prizeOfStage = LocalizationMgr.Format("Chapter_prize_of_stage", 55);
        game.CloseOffers();
        game.SkipGuides();
        PopupManager.I.ShowPanel<HeroInfoPreview>(new HeroInfoPreviewData { heroCfgId = stargazer });
        game.WaitFor<HeroInfoPreview>();

        game.Click("Page2/get_button");
        game.WaitFor<UIComplementPop>();

        var way = PopupManager.I.FindPopup<UIComplementPop>()!.SceneObject.AllBelow<UIComplementPopItem>()
            .Single(row => row.SceneObject.IsActiveInScene);
        Assert.Contains(way.SceneObject.AllBelow<Text>(), text => text.Value == prizeOfStage);
        game.Back();

        game.Click("Top/GradeIcon");
        game.WaitFor<UI.HeroShowView>();
        game.Click("Middle/Button");
        game.Within(1, () => game.Toast == prizeOfStage);
    });

    [Fact]
    public void Three_equal_pieces_make_a_better_one() => Play.AtStage(14, game =>
    {
        game.Grant([Amount.Item(2003001, 3)]);
        long plain = game.Player.Assets["item", 2003001];
        long better = game.Player.Assets["item", 2003002];
        PopupManager.I.ShowLayer<UIHeroEquipCompoundMain>();
        game.Seconds(.6f);
        game.Click("Menu/Btn3");
        game.Seconds(.5f);
        Tour.Add("heroes-smithy");

        game.Click("DecBtn");
        game.Click("CompoundBtn");
        game.Seconds(.6f);

        Assert.Equal((plain - 3, better + 1), (game.Player.Assets["item", 2003001], game.Player.Assets["item", 2003002]));
    }, window: true);

    [Fact]
    public void A_player_who_lacks_a_piece_at_the_smithy_is_shown_how_to_make_it_there() => Play.AtStage(23, game =>
    {
        const int plain = 2003001, better = 2003002, best = 2003003;
        var assets = game.Feature<AssetFeature>();
        foreach (int piece in new[] { plain, better })
            assets.Pay(game.Player, Amount.Item(piece, game.Player.Assets["item", piece]));
        assets.Grant(game.Player, Amount.Item(plain, 3));
        PopupManager.I.ShowLayer<UIHeroEquipCompoundMain>(new UIHeroEquipCompoundMainData { equipCfgId = best });
        game.Seconds(.6f);

        game.Click("CompoundBtn");
        game.WaitFor<UI.UIComplementPop>();
        game.Seconds(.5f);
        game.Click(game.All("Item/Go").Last(button => button.IsActiveInScene));
        game.Seconds(.6f);
        Assert.Equal("3/3", game.Text("LeftItem/HeroEquipItem/NumText"));
        game.Click("CompoundBtn");
        game.Seconds(.6f);

        Assert.Equal((0, 1), (game.Player.Assets["item", plain], game.Player.Assets["item", better]));
    });

    [Fact]
    public void The_equipment_selection_closes_when_the_smithy_opens() => WithHero(24, Ferrywoman, (game, _) =>
    {
        const int good = 2003002, better = 2003003;
        game.Grant([Amount.Item(good, 3), Amount.Item(better)]);
        game.Frames(5);
        game.Click("EquipItem3");
        game.WaitFor<UIHeroEquipTips>();
        game.Click("Root/ExchangeBtn");
        game.WaitFor<UIHeroEquipSelect>();
        game.Click("Root/GetBtn");
        game.WaitFor<UI.UIComplementPop>();
        game.Seconds(.5f);

        game.Click(game.All("Item/Go").Last(button => button.IsActiveInScene));
        game.Seconds(.6f);

        Assert.Equal(typeof(UIHeroEquipCompoundMain), PopupManager.I.Top?.ClassType);
    });

    [Fact]
    public void At_level_40_a_rebirth_with_stones_continues_the_heros_levels() => WithHero(41, Ferrywoman, (game, hero) =>
    {
        game.Grant([Amount.HeroExp(100_000), Amount.Item(20010001, 10)]);
        hero.level = 40;
        game.Feature<HeroFeature>().Recalculate(game.Player, hero);
        MessageMgr.Send(new GetHeroListReq());
        game.Frames(3);
        game.Click("RightArrow");
        game.Click("LeftArrow");
        Assert.True(game.IsShown("Selected/Reborn"));

        game.Hold(Hero, .5f); // Holding this button buys levels, but a slow click must still open the window.
        game.Within(2, () => game.IsShown("Root/RebornButton"));
        game.Seconds(.5f);
        Tour.Add("heroes-rebirth-asked");
        Assert.Equal(
            (LocalizationMgr.Get("Hero_Skill_Level1"), LocalizationMgr.Get("Hero_Skill_Level2")),
            (game.Text("SkillNode/Item1/SkillLevelText"), game.Text("SkillNode/Item2/SkillLevelText")));
        Assert.Equal(game.Text("SkillNode/Item1/SkillNameText"), game.Text("SkillNode/Item2/SkillNameText"));
        game.Click("Root/RebornButton");
        game.Within(2, () => game.IsShown("BG/NewBG"));
        game.Seconds(3.5f);
        Tour.Add("heroes-reborn");
        game.TapTopEdge();
        game.Seconds(.6f);

        Assert.Equal(41, hero.level);
        Assert.False(game.IsShown("BG/NewBG"));
    }, window: true);

    [Fact]
    public void Map_skills_are_explained_and_included_in_the_line_ups_strength() => WithHero(41, Gravedigger, (game, hero) =>
    {
        hero.level = 41;
        MessageMgr.Send(new GetHeroListReq());
        MessageMgr.Send(new LineupEditReq { list = [new() { heroIDs = [hero.heroId] }] });
        game.Frames(3);
        game.Click("RightArrow");
        game.Click("LeftArrow");
        if (game.IsShown("SwitchBtn")) game.Click("SwitchBtn");
        game.Seconds(2.5f);
        Tour.Add("heroes-skills");

        game.Click("SkillItem3/Root");
        game.Seconds(.5f);
        Tour.Add("heroes-skill-for-the-map");
        Assert.Contains("20%", game.Text("centre_other/DescText"));
        game.TapTopEdge();
        game.Seconds(.5f);

        PopupManager.I.ShowDialog<UITeamInfo>(new UITeamInfo.CreateData { TroopIndex = 0 });
        game.WaitFor<UITeamInfo>();
        game.Seconds(.5f);
        Tour.Add("heroes-skills-in-strength");
        string[] rows = [.. game.All("Title/Num").Select(number => number.Get<Text>("").Value)];
        Assert.Contains($"+{.2:P2}", rows);
    }, window: true);

    [Fact]
    public void A_hero_on_the_altar_has_the_level_of_the_fifth_until_it_leaves() => WithHero(41, Ferrywoman, (game, _) =>
    {
        var newcomer = Add(game, Lamplighter);
        int own = newcomer.level;
        game.Click(Altar);
        game.Seconds(.6f);
        Tour.Add("heroes-altar");
        game.Click(game.All("Slot/Empty")[0]);
        game.Seconds(.6f);
        Tour.Add("heroes-altar-choice");
        game.Click(CardOf(game, newcomer));
        game.Click("Root/OkBtn");
        game.Within(2, () => game.IsShown("LevelUpItem"));
        game.Seconds(.6f);
        Tour.Add("heroes-altar-level");

        Assert.Equal(game.Player.Altar.Level, newcomer.level);
        Assert.True(newcomer.level > own);

        game.TapTopEdge();
        game.Seconds(.6f);
        game.Click(CardOf(game, newcomer));
        game.Seconds(.6f);
        Tour.Add("heroes-altar-leave");
        game.Click("Root/OkBtn");
        game.Seconds(.6f);
        Assert.Equal(own, newcomer.level);
        Assert.Matches("^(24:00|23:59):", game.Text("Resting/Text"));
        Tour.Add("heroes-altar-rest");
    }, window: true);

    [Fact]
    public void A_player_with_only_five_heroes_is_told_where_to_find_more_for_the_altar() => WithHero(27, Ferrywoman, (game, _) =>
    {
        KeepHighest(game, LentLevelFeature.AltarLeaders);
        game.Click(Altar);
        game.Seconds(.6f);
        game.Click(game.All("Slot/Empty")[0]);
        game.Seconds(.6f);
        Tour.Add("heroes-altar-nobody");
        Assert.True(game.IsShown("ListBG/None"));
    }, window: true);

    [Fact]
    public void A_second_confirmation_protects_diamonds_at_the_altar_until_it_is_turned_off() => WithHero(41, Ferrywoman, (game, _) =>
    {
        const string agree = "ButtonGroup/BtnGoldM1";
        game.Grant(Amount.Diamonds(20_000));
        var places = game.Player.Altar.List;
        int before = places.Count;
        game.Click(Altar);
        game.Seconds(.6f);

        game.Click("Next/BG");
        game.Seconds(.5f);
        game.Click(agree);
        game.Seconds(.5f);
        Tour.Add("heroes-altar-sure");
        Assert.Equal(before, places.Count);
        game.Click("Toggle/Text/CheckBox");
        game.Click(agree);
        game.Within(3, () => places.Count == before + 1);

        game.Seconds(2);
        game.Script.Delay<HeroAltarBuySlotAck>(3);
        game.Click("Next/BG");
        game.Seconds(.5f);
        game.Click(agree);
        game.Seconds(.5f);
        game.Click("Next/BG");
        game.Seconds(.5f);
        Assert.False(game.IsShown(agree)); // It would already buy the slot after that.
        Assert.Equal(before + 2, places.Count);
    }, window: true);

    [Fact]
    public void The_unsealed_altar_shows_its_price_and_the_bonus_of_its_heroes() => WithHero(41, Ferrywoman, (game, _) =>
    {
        const int stones = 20010002;
        var altar = game.Player.Altar;
        foreach (var hero in game.Player.Heroes.All.Take(5))
            hero.cfgId = game.Player.Tables.HeroAtStar(game.Player.Tables.RowOf(hero), Cfg.H.TableSet.TopStarRating);
        altar.SecondType = true;
        altar.Level = 2;
        game.Feature<HeroFeature>().Recalculate(game.Player, [.. game.Player.Heroes.All]);
        game.Player.Send(new HeroInfoNtf { heroes = [.. game.Player.Heroes.All] });
        game.Player.Send(new HeroAltarInfoNtf { data = altar });
        game.Grant(Amount.Item(stones, 200));
        game.Frames(5);

        game.Click(Altar);
        game.Seconds(1);
        Tour.Add("heroes-altar-unsealed");
        Assert.EndsWith("/150", game.Text("CostItem1/Text"));

        game.Click("LvUpBtn");
        game.Within(3, () => altar.Level == 3);
        game.Seconds(.5f);
        Assert.EndsWith("/200", game.Text("CostItem1/Text"));

        var newcomer = Add(game, Lamplighter);
        game.Frames(5);
        game.Click(game.All("Slot/Empty")[0]);
        game.Seconds(.6f);
        game.Click(CardOf(game, newcomer));
        game.Click("Root/OkBtn");
        game.Within(2, () => game.Player.IsInAltar(newcomer));
        game.Frames(5);
        long strongest = game.Player.Heroes.All.OrderByDescending(hero => hero.power).Take(5).Sum(hero => hero.power);
        Assert.Equal($"{strongest}", game.Text("PowerItem/PowerLeft"));
    }, window: true);

    [Fact]
    public void A_symbiont_shares_its_partners_level_and_stars_until_released() => WithHero(41, Understudy, (game, symbiont) =>
    {
        long diamonds = game.Player.Assets.Diamonds;
        game.Grant([Amount.Diamonds(100)]);
        var partner = game.HeroAt(Gravedigger);
        game.Click(Hero);
        game.Seconds(.6f);
        game.Click("ClickNode");
        game.Seconds(.6f);
        game.Click(CardOf(game, partner));
        game.Click("Root/OkBtn");
        game.Seconds(.6f);
        Tour.Add("heroes-link");
        game.Click("SymbiontButton");
        game.Frames(3);

        // The second click of a double click hits the button that confirms.
        game.Tap(Input.Pointer);
        game.Seconds(.6f);
        Tour.Add("heroes-link-asked");
        Assert.Equal(0, symbiont.SymbiontMajor);

        game.Click("Root/OkBtn");
        game.Seconds(2.6f);
        Tour.Add("heroes-linked");
        Assert.Equal((partner.level, 3), (symbiont.level, game.Player.Tables.Get<CR8Hero>(symbiont.cfgId).StarRating));

        game.TapTopEdge();
        game.Seconds(.6f);
        game.Click(Hero);
        game.Seconds(.6f);
        game.Click("RemoveButton");
        game.Seconds(.6f);
        Tour.Add("heroes-unlink-asked");
        game.Click("Root/RemoveButton");
        game.Seconds(2.6f);
        Tour.Add("heroes-unlinked");

        Assert.Equal(1, symbiont.level);
        Assert.Equal(Understudy, symbiont.cfgId);
        Assert.Equal(diamonds, game.Player.Assets.Diamonds);
    }, window: true);

    [Fact]
    public void Tour_of_the_hero_upgrades() => WithHero(41, Ferrywoman, (game, hero) =>
    {
        foreach (int row in new[] { Ferrywoman, Lamplighter, Lamplighter, 1005002, 1005002 }) Add(game, row);
        game.Click("OneKeyPutOnEquipBtn");
        Show("dressed");
        game.Click("EquipItem1");
        Show("piece");
        game.Click("SoldierAdditionBg/InfoBtn");
        Show("best-piece");
        game.Back();
        game.Click("Root/ExchangeBtn");
        Show("pieces");
        game.Click("Title/CloseBtn");
        game.Seconds(.5f);
        game.Click("Title/CloseBtn");
        game.Seconds(.5f);
        if (game.IsShown("Tab/Skill")) game.Click("Tab/Skill");
        game.Click(Hero);
        Show("skills");
        game.Click("LvBackBtn");
        Show("reset");
        game.Click("Title/CloseBtn");
        game.Seconds(.5f);
        game.Click(Stars);
        Show("stars");
        game.Click("OneKeyStarUpBtn");
        Show("all-stars");
        game.Click("Title/CloseBtn");
        game.Seconds(.5f);
        game.Click(CardOf(game, hero));
        Show("star-materials");
        game.Click("PreviewBtn");
        Show("all-steps");
        game.Click("Title/CloseBtn");
        game.Seconds(.5f);
        PopupManager.I.ShowPanel<UIHeroSymbiontTips>(
            new UIHeroSymbiontTipsData { heroUniqueId = game.HeroAt(Understudy).heroId });
        game.Seconds(2);
        Show("link-explained");

        void Show(string name)
        {
            game.Seconds(.8f);
            Tour.Add($"heroes-{name}");
        }
    }, window: true);

    /// <summary>Puts the hero on the board, replacing a soldier if necessary.</summary>
    static void Deploy(PlayDriver game, HeroData hero)
    {
        int place = Enumerable.Range(0, game.Player.Camp.Cells.Length).First(game.Player.Board().IsOpen);
        MessageMgr.Send(new FormationDeployReq { ID = hero.heroId, pos = place });
        game.Frames(3);
    }

    /// <summary>Adds a duplicate hero, as from a draw.</summary>
    static HeroData Add(PlayDriver game, int row)
    {
        var hero = game.Feature<HeroFeature>().AddHeroes(game.Player, [game.Player.Tables.Get<CR8Hero>(row)], _ => 1).Single();
        game.Frames(3);
        return hero;
    }

    static void KeepHighest(PlayDriver game, int count)
    {
        foreach (var hero in game.Player.Heroes.All.OrderByDescending(hero => hero.level).Skip(count).ToList())
            game.Player.Heroes.Remove(hero.heroId);
        MessageMgr.Send(new GetHeroListReq());
        game.Frames(3);
    }

    /// <summary>Selects a duplicate as the cost of a star, up to the question that confirms it.</summary>
    static void OpenStarConfirmation(PlayDriver game, HeroData hero, HeroData twin)
    {
        game.Click(Stars);
        game.Seconds(.6f);
        Offer(game, hero, twin);
        game.Within(2, () => game.IsShown("Root/UpStarButton"));
        game.Seconds(.5f);
    }

    static void Offer(PlayDriver game, HeroData hero, HeroData twin)
    {
        game.Click(CardOf(game, hero));
        game.Seconds(.8f);
        game.Click(CardOf(game, twin));
        game.Seconds(.5f);
        game.Click(Stars);
    }

    /// <summary>Returns the hero's card in the open list.</summary>
    static SceneObject CardOf(PlayDriver game, HeroData hero)
    {
        var cells = HeroCellsOf<UIHeroMain_Page4_HeroItem>(game, cell => cell.heroObj?.HeroId)
            .Concat(HeroCellsOf<HeroChoiceItem>(game, cell => cell.HeroId))
            .Concat(HeroCellsOf<UIHeroMain_Page1_HeroItem>(game, cell => cell.HeroId));
        return cells.First(cell => cell.HeroId == hero.heroId).Node;
    }

    static IEnumerable<(SceneObject Node, long? HeroId)> HeroCellsOf<T>(PlayDriver game, Func<T, long?> idOf)
        where T : Platform.Component =>
        game.All("HeroItemNew").Select(card => card.FindAbove<T>()).OfType<T>().Select(cell => (cell.SceneObject, idOf(cell)));

    static void WithHero(int stage, int row, Action<PlayDriver, HeroData> test, bool window = false, [CallerMemberName] string name = "") =>
        Play.AtStage(stage, game =>
    {
        game.CloseOffers();
        game.SkipGuides();
        var hero = game.HeroAt(row);
        if (row != Understudy && !game.Player.Camp.Cells.Contains(hero.heroId)) Deploy(game, hero);
        PopupManager.I.ShowLayer<UIHeroMainPop>(new UIHeroMainData { tabIndex = ShowTabIndex.TAB_2, heroUniqueId = hero.heroId });
        game.Seconds(1);
        test(game, hero);
    }, window, name: name);
}
