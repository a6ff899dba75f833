namespace Client.Tests;

/// <summary>The windows over the map, with a player whose city stands there.</summary>
public sealed class MapWindowTests
{
    const long PlayerId = 7, City = 100_000_000_007, Hour = 3_600_000;

    [Fact]
    public void Tour_of_shield_alarm_and_walls() => WithCity(stage =>
    {
        stage.OpenPanel<UIPlayerCityBuff>();
        Tour.Add("shield-none");
        stage.Click("Root/Title/CloseBtn");

        TestClient.Hear(new EntitiesNtf { entities = [OwnCity(shield: 5 * Hour)] });
        stage.OpenPanel<UIPlayerCityBuff>();
        Tour.Add("shield");
        stage.Click("Top/Tip");
        stage.Seconds(.3f);
        Tour.Add("shield-rules");
        stage.Tap(new(20, 20));
        stage.Click("Root/Title/CloseBtn");

        stage.OpenPanel<UIAttackAlert>();
        TestClient.Hear(new WatchTowerNtf { watchTowers = { [1] = GameTime.Time + Hour, [2] = GameTime.Time + Hour } });
        TestClient.Hear(new WatchTowerInfosAck { infos = [Attack(1, "Tamsin"), Attack(2, "Marigold")] });
        stage.Seconds(.3f);
        stage.Click(stage.All("SpyonBtn")[0]);
        stage.Seconds(.3f);
        Tour.Add("alarm");
        Assert.True(LPlayer.I.GetAttackAlertState(out _, filterClose: true));
        Assert.True(LPlayer.I.IsContainsCloseId(1));

        TestClient.Hear(new WatchTowerNtf());
        TestClient.Hear(new WatchTowerInfosAck());
        stage.Seconds(.3f);
        Tour.Add("alarm-over");
        Assert.True(stage.IsShown("Root/Content/Nobody"));
        stage.Click("Root/Title/CloseBtn");

        // The wall has two of five points and is halfway to the next.
        TestClient.Hear(new CityDefenseNtf { curValue = 2, recoverTime = GameTime.Time + 5 * Hour / 2 });
        stage.OpenPanel<UICityDefenseRecoverPop>();
        Tour.Add("walls");
        Assert.Equal("2/5", stage.Text("Root/Slider/Text"));
        Assert.Equal("300", stage.Text("Root/Button/Num"));
    });

    [Fact]
    public void A_player_whose_walls_fell_is_asked_once_to_rebuild_before_any_other_question() => WithCity(stage =>
    {
        UIMsgBox.Explain("Barrack_Conscription_desc_2");
        stage.WaitFor<UIMsgBox>();
        CityDefenseGameData.I.InitCityProtectInfo(-1, 0);

        CityDefenseGameData.I.CheckCityReSet();
        CityDefenseGameData.I.CheckCityReSet();
        stage.Seconds(.5f);
        Assert.Equal(LocalizationMgr.Get("Castle_Durability_Destory_Title"), Asked());

        stage.Back();
        stage.Seconds(.5f);
        Assert.Equal(LocalizationMgr.Get("MAIL_mail_pop_up_title"), Asked());

        static string? Asked() => (PopupManager.I.FindPopupFromPool<UIMsgBox>()?.Data as UIMsgBoxInitData)?.Title;
    });

    [Fact]
    public void A_report_that_replaced_another_reappears_after_a_window_closes() => WithCity(stage =>
    {
        LRecon.ShowReport(Report("Tamsin"));
        stage.WaitFor<UIInvestigationResults>();
        LRecon.ShowReport(Report("Marigold"));

        stage.OpenPanel<UIPlayerCityBuff>();
        stage.Click("Root/Title/CloseBtn");
        stage.WaitFor<UIInvestigationResults>();

        Assert.Equal("Marigold", stage.Text("NameTitle/Title/Name"));

        static ScoutInfo Report(string name) => new() { name = name };
    });

    [Fact]
    public void Markup_in_a_player_name_is_shown_as_plain_text() => WithCity(stage =>
    {
        const string giant = "<size=900>I";
        stage.OpenPanel<UIAttackAlert>();
        TestClient.Hear(new WatchTowerNtf { watchTowers = { [1] = GameTime.Time + Hour } });
        TestClient.Hear(new WatchTowerInfosAck { infos = [Attack(1, giant)] });
        stage.Seconds(.3f);

        Assert.Contains(Text.Plain(giant), stage.All("item/Name").Select(name => name.Get<Text>().Value));
        Assert.Equal($"<color=#FFFFFFFF>{Text.Plain(giant)}</color>", ColorText.FormatColorText(giant, ColorText.WHITE));
    });

    [Fact]
    public void Tour_of_cities_and_saved_places() => WithCity(stage =>
    {
        stage.OpenWindow<UIPlayerSelfCity>(new UIPopMovingBaseData { EntityId = City });
        TestClient.Hear(new CityReinforceNtf { troop = [Helper(1), Helper(2)] });
        TestClient.Hear(new CityDefenseNtf { curValue = 3, recoverTime = GameTime.Time + 2 * Hour });
        TestClient.Hear(new EntitiesNtf { entities = [OwnCity()] });
        stage.Seconds(.5f);
        Tour.Add("own-city");
        stage.Click("TitleBar/CloseBtn");

        LFavorites.I.Init();
        stage.OpenPanel<UIFavoritesPanel>();
        TestClient.Hear(new CoordsFavoritesAck
        {
            coords = [Place(1, CoordsTypeSpecial, "A rich mine"), Place(2, CoordsTypeEnemy, "Tamsin")],
        });
        stage.Seconds(.3f);
        Tour.Add("places");
        stage.Click("Root/Tab/Enemy");
        stage.Seconds(.3f);
        Assert.Equal("Tamsin", stage.Text("Item(Clone)/Name"));
        stage.Click("Root/Title/CloseBtn");

        stage.OpenPanel<UIFavoritesTipsPanel>(new UIFavoritesTipsData { x = 3012, z = 2950, desc = "Tamsin" });
        Tour.Add("place-saving");
        stage.Click("Root/Tab/Enemy");
        stage.Click("UICollectTips(Clone)/Root/Button");
        TestClient.Hear(new CoordsFavoritesMarkAck { err = ErrCodePersonalSignReachMaxCount });
        stage.Seconds(.5f);
        Assert.True(stage.IsShown("UICollectTips(Clone)"));
        stage.Click("UICollectTips(Clone)/Root/Button");
        TestClient.Hear(new CoordsFavoritesMarkAck());
        stage.Seconds(.5f);
        Assert.False(stage.IsShown("UICollectTips(Clone)"));

        // The next place starts with the first type again, and the tab shows it.
        stage.OpenPanel<UIFavoritesTipsPanel>(new UIFavoritesTipsData { x = 3020, z = 2950, desc = "A rich mine" });
        Assert.True(stage.IsShown("Tab/Special/On"));
        Assert.False(stage.IsShown("Tab/Enemy/On"));
        stage.Click("UICollectTips(Clone)/Root/Title/CloseBtn");

        stage.OpenPanel<UICoordSearch>();
        Tour.Add("place-by-numbers");
    });

    [Fact]
    public void A_city_defender_fights_under_the_portrait_of_the_citys_owner() => WithCity(_ =>
    {
        TestClient.Hear(new EntitiesNtf { entities = [Fighter(1, city: 0), Fighter(2, City)] });
        var heads = UIFightHead.I;
        heads.Active = true;

        var portraits = heads.sceneObject!.AllBelow<Image>().Where(image => image.SceneObject is { Name: "sp_head", IsActiveInScene: true })
            .Select(image => image.Picture).ToArray();
        heads.Active = false;
        Assert.Equal(2, portraits.Length);
        Assert.Equal(ResourceMgr.LoadSprite($"Art/{CH<CR8Hero>.I(1005001)!.BattleIcon}"), portraits[0]);
        Assert.NotEqual(portraits[0], portraits[1]);
    });

    [Fact]
    public void In_a_large_battle_every_fighter_has_a_portrait() => WithCity(_ =>
    {
        const int fighters = 40;
        TestClient.Hear(new EntitiesNtf { entities = [.. Enumerable.Range(1, fighters).Select(id => Fighter(id, city: 0))] });
        var heads = UIFightHead.I;
        heads.Active = true;

        int portraits = heads.sceneObject!.AllBelow<Image>()
            .Count(image => image.SceneObject is { Name: "sp_head", IsActiveInScene: true });
        heads.Active = false;
        Assert.Equal(fighters, portraits);
    });

    [Fact]
    public void The_search_keeps_the_chosen_level_until_the_player_beats_a_higher_one() => WithCity(_ =>
    {
        LSearch.I.Init();
        var monsters = LSearch.I.SearchDataList[(int)SearchTargetType.ST_Monster];
        Win(best: 4);
        Assert.Equal(5, monsters.level);

        monsters.level = 3;
        Win(best: 4);
        Assert.Equal(3, monsters.level);

        Win(best: 5);
        Assert.Equal(6, monsters.level);

        void Win(int best) =>
            TestClient.Hear(new KillOrderNtf { order = monsters.items.ToDictionary(band => band.Data.SearchId, _ => best) });
    });

    [Fact]
    public void Looking_at_other_monsters_keeps_the_chosen_search_level() => WithCity(stage =>
    {
        LSearch.I.Init();
        var kinds = LSearch.I.SearchDataList[(int)SearchTargetType.ST_Monster].items;
        TestClient.Hear(new KillOrderNtf { order = kinds.ToDictionary(kind => kind.Data.SearchId, kind => kind == kinds[0] ? 8 : 1) });
        LSearch.I.SelectKind(0);
        LSearch.I.SelectLevel(7);

        stage.OpenPanel<UISearchPopup>(new UISearchData { SearchType = SearchTargetType.ST_Monster });
        stage.Click("Scroll1/SearchBar/Grid/Btn2");
        Assert.Equal(2, LSearch.I.SearchLevel);
        TestClient.Hear(new KillOrderNtf { order = new() { [kinds[1].Data.SearchId] = 2 } });
        Assert.Equal(3, LSearch.I.SearchLevel);
        stage.Click("Scroll1/SearchBar/Grid/Btn1");
        Assert.Equal(7, LSearch.I.SearchLevel);
    });

    static EntityInfo Fighter(long id, long city) => new()
    {
        ID = id,
        type = MapUnitPlayerTroop,
        owner = new OwnerInfo { ID = id, type = OwnerTypePlayerOwner, name = "Tamsin" },
        position = new PositionInfo { position = new Coord { X = 3_000_000, Z = 3_000_000 } },
        property = new PropertyUnion
        {
            troop = new TroopInfo { defendCityId = city, heros = [new() { cfgID = 1005001 }], battleInfo = new() { inBattle = true } },
        },
    };

    static CoordsFav Place(long id, CoordsType type, string name) =>
        new() { id = 9_000_000_000 + id, typ = type, desc = name, coord = new Coord { X = 3000, Z = 2900 } };

    static RallyTroopDetail Helper(long id) =>
        new() { troopID = id, ownerID = id, combatPower = 3200 * id, heros = [new() { cfgID = 1005001, level = 12, star = 2 }] };

    static WatchTowerInfo Attack(long id, string name) => new()
    {
        attackID = id, power = 12_400, endTime = GameTime.Time + id * Hour / 10,
        ph = new UnifyPlayerHead { name = name, avatarCfgID = 13010001 },
    };

    static EntityInfo OwnCity(long shield = 0) => new()
    {
        ID = City,
        type = MapUnitPlayerCity,
        owner = new OwnerInfo { ID = PlayerId, type = OwnerTypePlayerOwner, name = "Rowan" },
        position = new PositionInfo { position = new Coord { X = 3_000_000, Z = 3_000_000 } },
        property = new PropertyUnion
        {
            mapCity = new MapCityInfo
            {
                playerID = PlayerId,
                level = 12,
                armor = 5,
                onShield = shield > 0 ? GameTime.Time + shield : 0,
                shieldTime = 2 * shield,
            }
        },
    };

    static void WithCity(Action<WindowStage> test) => WindowStage.Run(stage =>
    {
        var engine = new GameEngine.Engine();
        LMapEntityManager.I.Init();
        CityDefenseGameData.I.Init();
        ReinforceGameData.I.Init();
        LPlayer.I.Init(new LoginAck { playerID = PlayerId, city = new CityBrief { cityID = City, armor = 5 } });
        TestClient.Hear(new EntitiesNtf { entities = [OwnCity()] });
        try
        {
            test(stage);
        }
        finally
        {
            engine.destroy();
        }
    }, window: true);
}
