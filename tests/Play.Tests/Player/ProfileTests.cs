namespace Testing;

/// <summary>Tests the profile and the settings, opened with the portrait on the main screen.</summary>
public sealed class ProfileTests
{
    const string HudHead = "Left_Top/Head/Bg/Mask/Head_q5";

    [Fact]
    public void The_first_rename_is_free_and_lasts_and_the_second_costs_diamonds() => Play.AtStage(6, game =>
    {
        game.Grant(Amount.Diamonds(600));
        Open(game, "Info/RenameBtn");
        game.Type("Content/Input", "Ma");
        game.Click("Content/FreeBtn");
        game.Within(2, () => game.Text("Content/ErrorTips") == LocalizationMgr.Get("Player_Name_Change_Rule1"));
        game.Type("rigold");
        Assert.Equal("", game.Text("Content/ErrorTips"));
        game.Click("Content/FreeBtn");
        game.Within(2, () => game.Text("Info/Name").EndsWith("Marigold"));

        Restart(game);
        Assert.EndsWith("Marigold", game.Text("Left_Top/Head/Name"));
        long diamonds = Diamonds();
        Open(game, "Info/RenameBtn");
        game.Type("Content/Input", "Bramble");
        game.Click("Content/OKBtn");
        game.Script.Delay<ChangeNameCheckAck>(1);
        Agree(game);
        game.Click("Content/OKBtn");
        game.Within(3, () => game.Text("Info/Name") == "Bramble");
        Assert.Equal(diamonds - 500, Diamonds());
        Assert.False(game.IsShown("ButtonGroup"));

        static long Diamonds() => PlayerAssetsMgr.I.GetVMCount(Config.ConfigID.VM_Diamond);
    });

    [Fact]
    public void A_reopened_rename_form_ignores_the_answer_to_the_previous_one() => Play.AtStage(6, game =>
    {
        Open(game, "Info/RenameBtn");
        game.Type("Content/Input", "Marigold");
        game.Script.Delay<ChangeNameAck>(1.5f);
        game.Click("Content/FreeBtn");
        game.Seconds(.5f);
        game.Back();
        game.Click("Info/RenameBtn");
        game.Seconds(2);

        Assert.True(PopupManager.I.IsOnTop<UIPlayerReName>());
        Assert.Equal("Marigold", LPlayer.I.PlayerName);
        Assert.False(game.IsShown("Content/FreeBtn"));
    });

    [Fact]
    public void Portrait_and_flag_change_together_and_are_restored_after_a_restart() => Play.AtStage(6, game =>
    {
        var first = game.Node(HudHead + "/Mask/Icon").Get<Image>().Picture;
        Open(game, "Info/Head/Head_q5");
        game.Seconds(1);
        game.Click(Cell(game, "Avatar", 3));
        game.Click("tabs/tab3");
        game.Seconds(.2f);
        game.Click(Cell(game, "Flag", 2));
        game.Click("Buttom/OKBtn");
        game.Within(2, () => !PopupManager.I.IsOnTop<UIChangeAvatarAndFlag>());
        game.Click("Content/ReturnBtn");
        game.Seconds(1);
        Assert.NotEqual(first, game.Node(HudHead + "/Mask/Icon").Get<Image>().Picture);

        Restart(game);
        Assert.Equal((4, 2), (LPlayer.I.AvatarCfgID, LPlayer.I.NationalFlag));
    });

    [Fact]
    public void A_late_answer_marks_the_new_flag_in_the_reopened_window_and_using_it_doesnt_restore_the_old() =>
        Play.AtStage(6, game =>
        {
            Open(game, "Info/Head/Head_q5");
            game.Seconds(1);
            game.Click("tabs/tab3");
            game.Seconds(.2f);
            game.Click(Cell(game, "Flag", 2));
            int old = LPlayer.I.NationalFlag;
            game.Script.Delay<ChangeNationalFlagAck>(1.5f);
            game.Click("Buttom/OKBtn");
            game.Back();
            game.Click("Info/Head/Head_q5");
            game.Within(3, () => LPlayer.I.NationalFlag != old);
            game.Seconds(.5f);
            Assert.True(PopupManager.I.IsOnTop<UIChangeAvatarAndFlag>());

            int chosen = LPlayer.I.NationalFlag;
            game.Click("Buttom/OKBtn");
            game.Seconds(1);

            Assert.False(PopupManager.I.IsOnTop<UIChangeAvatarAndFlag>());
            Assert.Equal(chosen, LPlayer.I.NationalFlag);
        });

    [Fact]
    public void A_photo_becomes_the_portrait_everywhere() => Play.AtStage(8, game =>
    {
        const int lastingCard = 104002;
        game.Feature<GiftFeature>().Deliver(game.Player, lastingCard);
        game.Within(5, () => PopupManager.I.FindPopup<UIGetRewardList>()?.IsShow == true);
        PopupManager.I.ClosePopup<UIGetRewardList>();
        Open(game, "Info/Head/Head_q5");
        game.Seconds(1);

        using var photo = new Photo(900, 600);
        game.Click("Avatar/Viewport/Content/CustomIcon");
        game.Within(10, () => LPlayer.I.UseCustomHeadIcon);
        game.Seconds(3);
        Tour.Add("profile-own-picture");
        game.Click("Content/ReturnBtn");
        game.Seconds(2);

        Tour.Add("head-own-picture");
        Assert.Equal(photo.Side, game.Node("Left_Top/Head/Bg/Mask/Head_q5/customIcon/Icon").Get<RawImage>().Texture!.Width);
        Assert.Equal(LPlayer.I.CustomPlayerHead, game.Feature<PeopleFeature>().FindPerson(game.Player.Id)!.Info.head.customHead);
    }, window: true);

    [Fact]
    public void The_profile_hero_can_be_changed_and_an_unowned_one_opens_its_preview() => Play.AtStage(8, game =>
    {
        Open(game, "Content/ChangeHeroSkeletalBtn");
        game.Seconds(1);
        var figures = Figures();
        Assert.All(figures, figure => Assert.Equal(figure.HeroData!.HeroId == 0, figure.SceneObject.Get<Image>("HeroIcon").Grey));
        Assert.Equal([LPlayer.I.PlayerInfoHeroModelId], ModelsWith("Check"));

        var other = figures.First(figure => figure.HeroData!.HeroId != 0 && !figure.SceneObject.Child("Check").Active);
        int model = other.HeroData!.ModelId;
        game.Click(figures[0].SceneObject.Child("HeroIcon"));
        game.Click(other.SceneObject.Child("HeroIcon"));
        game.Frames(2);
        Assert.Equal([model], ModelsWith("HighLight"));
        game.Click("Buttom/OKBtn");
        game.Within(2, () => !PopupManager.I.IsOnTop<UIChangeAvatarAndFlag>());
        Assert.Equal(model, LPlayer.I.PlayerInfoHeroModelId);

        game.Click("Content/ChangeHeroSkeletalBtn");
        game.Seconds(1);
        game.Click(Figures().First(figure => figure.HeroData!.HeroId == 0).SceneObject.Child("HeroIcon"));
        game.Within(2, () => PopupManager.I.IsOnTop<HeroInfoPreview>());

        UIListViewItemFigure[] Figures() => PopupManager.I.FindPopup<UIChangeAvatarAndFlag>()!.SceneObject.AllBelow<UIListViewItemFigure>();

        IEnumerable<int> ModelsWith(string mark) =>
            Figures().Where(figure => figure.SceneObject.Child(mark).Active).Select(figure => figure.HeroData!.ModelId);
    });

    [Fact]
    public void Settings_are_saved_when_the_window_is_closed_with_escape() => Play.AtStage(6, game =>
    {
        Open(game, "Content/SetBtn");
        game.Click("Music/Switch");
        game.Click("Chat/Switch");
        game.Frames(2);
        game.Back();
        game.Within(2, () => !PopupManager.I.IsOnTop<UISet>());

        Restart(game);
        Open(game, "Content/SetBtn");
        game.Seconds(1);
        Assert.Equal((0f, 1f), (AudioManager.Instance!.GetMusicSetting(), AudioManager.Instance.GetSoundSetting()));
        Assert.True(game.IsShown("Music/Switch/Off"));
        Assert.True(game.IsShown("Sfx/Switch/On"));
        Assert.Equal(LocalizationMgr.Get("Chat_Message_Switch_Off"), game.Text("Chat/Switch/OnText"));
    });

    [Fact]
    public void A_volume_change_is_heard_at_once_and_saved_and_unmuting_restores_it() => Play.AtStage(6, game =>
    {
        Open(game, "Content/SetBtn");
        game.Seconds(1);
        float full = Loudness();

        var middle = game.PositionOf("Music/Slider");
        game.Press(middle);
        Assert.Equal(full / 2, Loudness(), .05f);
        game.Release();
        game.Keys("Right Left Left");
        Assert.Equal(.45f, game.Node("Music/Slider").Get<Slider>().Value, .01f);
        game.Keys("Right");
        game.Click("Music/Switch");
        Assert.Equal((0, 0), (Loudness(), game.Node("Music/Slider").Get<Slider>().Value));

        Restart(game);
        Open(game, "Content/SetBtn");
        game.Seconds(1);
        game.Click("Music/Switch");
        game.Seconds(2);
        Assert.Equal(.5f, game.Node("Music/Slider").Get<Slider>().Value, .05f);
        Assert.Equal(full / 2, Loudness(), .05f);

        static float Loudness() => AudioManager.Instance!.SceneObject.AllBelow<AudioSource>()
            .Concat(Dizi.AudioMgr.Instance.SceneObject.AllBelow<AudioSource>())
            .Where(source => source is { IsPlaying: true, Loop: true }).Select(source => source.Volume).DefaultIfEmpty().Max();
    });

    [Fact]
    public void Every_button_of_a_locked_feature_shows_a_toast() => Play.AtStage(6, game =>
    {
        game.Click(HudHead);
        foreach (string button in new[] { "Buttom/RankBtn", "Buttom/ArmyBtn", "Buttom/FriendBtn", "Info/Collect" })
        {
            game.Within(6, () => game.Toast == null);
            game.Click(button);
            game.Seconds(1);
            Assert.True(game.Toast != null, button);
        }
    });

    [Fact]
    public void Pending_notices_are_shown_by_priority_and_a_press_closes_one() => Play.AtStage(6, game =>
    {
        game.Within(60, () => !game.IsShown("Root/Bg/Count") && !game.IsShown("Root/Bg/Plain"));
        foreach (int kind in new[] { 3, 4, 8, 9 }) PlayerProgressMgr.CreateDataSate3(kind, $"{kind}");

        game.Seconds(2.8f);
        Assert.Equal("3", game.Text("Bg/Plain/Text"));
        game.Seconds(1);
        Assert.Equal("8", game.Text("Bg/Plain/Text"));
        game.Tap(game.PositionOf("Bg/Plain"));
        game.Seconds(.6f);
        Assert.Equal("9", game.Text("Bg/Plain/Text"));
        game.Seconds(7.5f);
        Assert.Equal("4", game.Text("Bg/Plain/Text"));
        game.Seconds(1.5f);
        Assert.False(game.IsShown("Bg/Plain"));
    });

    [Fact]
    public void Desktop_notifications_appear_while_the_game_is_minimized_if_enabled() => Play.AtStage(7, game =>
    {
        const int stamina = 11171002;
        List<string> told = [];
        G4.PushMgr.I.m_MgrImp!.Show = (_, text, _) => told.Add(text);
        void Gathered(string text)
        {
            PlayerProgressMgr.CreateDataSate3((int)cspb.SelfProcessTp.SelfProc_LineGatherOver, text);
            game.Seconds(.5f);
        }

        Gathered("seen");
        Host.Pause(true);
        Gathered("missed");
        Host.Pause(false);

        game.Click(HudHead);
        game.Click("Content/SetBtn");
        game.Click("Shake/Button");
        game.Click("Gather/Switch");
        game.Feature<LocalServer.AssetFeature>().TryPay(game.Player, new LocalServer.Amount("recover", stamina, 10));
        game.Seconds(1);
        Host.Pause(true);
        Gathered("not wanted");
        game.Seconds(1);
        Host.SetDate(Clock.UtcNow.AddHours(Game.Config.MetaConfig.OnHookStorageCubage));
        game.Seconds(2);
        Host.Pause(false);

        Assert.Equal(["missed", LocalizationMgr.Get("Push_stamina_full"), LocalizationMgr.Get("Push_gold_full")], told);
    });

    [Fact]
    public void Tour_of_the_profile_and_of_the_settings_in_both_languages() => Play.AtStage(8, game =>
    {
        PlayerProgressMgr.CreateDataSate1(1, "Done: Merge soldiers 10 times", 10);
        Picture(game, "progress-notice");
        game.Click(HudHead);
        game.Seconds(6);
        Picture(game, "profile");
        foreach (var (button, name) in new[]
        {
            ("Info/SystemInfoBtn", "details"), ("Info/RenameBtn", "rename"), ("Info/Head/Head_q5", "heads"),
            ("Content/ChangeHeroSkeletalBtn", "heroes"), ("ID/Flag", "flags"),
        })
        {
            game.Click(button);
            Picture(game, $"profile-{name}");
            game.Click("Title/CloseBtn");
        }

        game.Click("Content/SetBtn");
        game.Click("Music/Switch");
        Picture(game, "settings");
        game.Click("Language/Button");
        Picture(game, "settings-language");
        game.Click("Grid/cn");
        Agree(game);
        game.Seconds(1);
        game.UntilHud();

        Open(game, "Content/SetBtn");
        Picture(game, "settings-chinese");
        Assert.Equal("设置", game.Text("BG/Title/TitleText"));
        Restart(game);
        Assert.Equal("cn", LocalizationMgr.CurrentLanguage);
    }, window: true);

    static void Open(PlayDriver game, string button)
    {
        game.Click(HudHead);
        game.Click(button);
    }

    static void Restart(PlayDriver game)
    {
        game.Restart();
        game.UntilHud();
    }

    static void Agree(PlayDriver game)
    {
        game.Seconds(1);
        var box = PopupManager.I.FindPopup<UIMsgBox>()!.SceneObject;
        game.Click(box.AllBelow<Text>().Single(text => text.Value == LocalizationMgr.Get("Buying_Confirm_Tips_Cap")).SceneObject);
    }

    static SceneObject Cell(PlayDriver game, string page, int place) => game.Node($"{page}/Viewport/Content").Get<UIGrid>().MList[place];

    static void Picture(PlayDriver game, string name)
    {
        game.Seconds(1);
        Tour.Add(name);
    }
}
