using Dizi;
using Dizi.Game.Tutorial;
using Dizi.UI;
using ServerGameData = Dizi.Game.Data.ServerGameData;

namespace Testing;

public class ShellTests
{
    const string Battle = "Middle/Battle", Line = "Dialogue/Text", Toast = "Root/BG/Text";

    [Fact]
    public void The_tutorial_leads_from_the_main_view_into_the_level_screen() => Play.AtStage(12, game =>
    {
        Open<UIMainView>(game);
        Assert.Equal(("11", "20"), (game.Text("Level/Item1/Text"), game.Text("Level/Item10/Text")));
        HashSet<string> lines = [];
        for (int line = 0; line < 3; line++)
        {
            game.Until(() => game.IsShown(Line));
            lines.Add(game.Text(Line));
            game.Click("TutorDialogue/BG");
        }

        game.Seconds(.5f);
        Assert.Equal(3, lines.Count);
        Assert.True(game.IsShown("Hand"));
        game.Click(Battle);
        game.Until(() => game.IsShown("Battle/Confirm"));

        Assert.True(TutorialMgr.I.IsCurStep(TutorStep.STEP_FIGHT_DIALOGUE));
        Assert.True(GameInstance.MainCamera!.Enabled);
        Assert.Null(GameInstance.MainCamera.Target);
    });

    [Fact]
    public void The_bottom_bar_switches_screens_and_stays_where_a_jump_is_locked() => PastTutorial(game =>
    {
        game.Click("Buttom/Shop");
        game.Seconds(.4f);
        Assert.Equal("Not open yet", game.Text(Toast));
        Assert.True(game.IsShown(Battle));

        game.Click("Buttom/Heros");
        game.Seconds(1.2f);
        Assert.False(game.IsShown(Battle));
        game.Click("1-0/Card1");
        game.Until(() => game.IsShown(Toast));

        game.Click("Buttom/Home");
        Assert.True(WndMgr.IsUIShow<UIMainView>());
        Assert.False(WndMgr.IsUIShow<UIHero>());
    });

    [Fact]
    public void The_options_in_the_settings_are_saved() => PastTutorial(game =>
    {
        game.Click("Top/Set");
        game.Seconds(1);
        game.Click("Top/MusicClick");
        game.Click("Top/VibrateClick");

        Assert.False(AudioMgr.Instance.IsPlayMusic);
        Assert.Equal("Open", GamePlayerPrefs.GetString("Vibrate_Pre_Key"));
        Assert.True(game.IsShown("Music/Off") && game.IsShown("Vibrate/On") && game.IsShown("Notification/Off"));
    });

    [Fact]
    public void An_advert_button_is_enabled_at_the_end_of_its_cooldown() => Play.AtStage(6, game =>
    {
        bool watched = false;
        ServerGameData.I.UpdateLastWatchAdsTime(GameTime.LocalTime - 56_500);
        UIHelper.ShowMsgBox("", "", "Watch", () => watched = true, paramData: new() { isCountingDown = true });
        game.Seconds(.6f);
        Assert.Equal("00:03", game.Text("Button/Text"));

        game.Click("Root/Button");
        game.Seconds(4);
        Assert.False(watched);
        Assert.Equal("Watch", game.Text("Button/Text"));
        game.Click("Root/Button");
        game.Seconds(.3f);
        Assert.True(watched);
    });

    [Fact]
    public void Coins_fly_into_the_bar_and_are_used_again() => PastTutorial(game =>
    {
        var bar = TopResourceMgr.I.ShowTopRes(WndMgr.Get<UIMainView>()!.rectTransform, 0);
        var pieces = game.Node("CommonTopBar").Child("FlyRoot");
        for (int flight = 0; flight < 2; flight++)
        {
            bar.Fly(GameCurrencyEnum.CURRENCY_GOLD);
            Assert.Equal(10, Coins().Count(coin => coin.Active));
            game.Seconds(2.2f);
            Assert.DoesNotContain(Coins(), coin => coin.Active);
        }

        Assert.Equal(10, pieces.Child("EndEff").Children.Count);
        Assert.Equal(11, Coins().Count());

        IEnumerable<SceneObject> Coins() => pieces.Children.Where(child => child.Name.StartsWith("ui_baoxiang_jinbi"));
    });

    [Fact]
    public void A_tutorial_tip_returns_the_highlighted_control_to_its_place() => PastTutorial(game =>
    {
        var button = game.Node(Battle);
        var before = (button.Parent, Vector2.Round(game.PositionOf(button)));

        UITutorialTip.Show(WndMgr.Get<UIMainView>()!.canvas!, "Here", button);
        game.Seconds(.3f);
        Assert.Equal(("Here", before.Item2), (game.Text("Tip/Text"), Vector2.Round(game.PositionOf(button))));
        int clicks = 0;
        button.OnClick(() => clicks++);
        game.Click(button);
        Assert.Equal(1, clicks);
        game.Seconds(.5f);
        UITutorialTip.Close();
        game.Frames(2);

        Assert.Equal(before, (button.Parent, Vector2.Round(game.PositionOf(button))));
    });

    [Fact]
    public void A_new_speaker_accepts_clicks_only_after_the_last_one_has_left() => PastTutorial(game =>
    {
        int clicks = 0;
        UITutorialDialogue.Show(new() { dialogue = "One" });
        game.Until(() => game.IsShown(Line));

        UITutorialDialogue.Show(new() { dialogue = "Two", skeletalId = UITutorDialogueData.SKELETAL_ID_ORC, action = () => clicks++ });
        game.Seconds(.7f);
        game.Click("TutorDialogue/BG");
        game.Seconds(.6f);
        game.Click("TutorDialogue/BG");

        Assert.Equal(1, clicks);
        Assert.Equal("Two", game.Text(Line));
        Assert.False(game.IsShown("skeletal_1"));
        Assert.True(game.IsShown("skeletal_2"));
    });

    [Fact]
    public void The_tutorial_hand_repeats_its_movement_until_another_one_replaces_it() => PastTutorial(game =>
    {
        var hand = UITutorialHand.CreateOnLineMove(game.Node(Battle).Transform, Vector3.Zero, new(0, 400, 0), 1000);
        game.Seconds(2.3f);
        Assert.InRange(hand.Transform.LocalPosition.Y, 1, 300);

        var other = UITutorialHand.CreateOn3D(GameInstance.EffectRootTran, Vector3.Zero);
        var stopped = hand.Transform.LocalPosition;
        game.Seconds(.3f);

        Assert.False(hand.Active);
        Assert.Equal(stopped, hand.Transform.LocalPosition);
        Assert.True(other.Active);
    });

    [Fact]
    public void A_collected_card_pages_round_through_its_levels() => PastTutorial(game =>
    {
        game.Click("Buttom/Heros");
        game.Seconds(1);
        game.Click("0-0/Card1");
        game.Seconds(1);
        int first = Health();

        game.Click("Root/Left");
        Assert.True(Health() > first);
        Assert.True(game.IsShown("Lv/Star3/5"));
        game.Click("Root/Right");
        Assert.Equal(first, Health());

        int Health() => int.Parse(game.Text("Hp/Count"));
    });

    [Fact]
    public void The_test_hooks_make_the_game_sign_in_again() => Play.AtStage(6, game =>
    {
        var hooks = new SceneObject("Hooks").Add<TestOp>();
        hooks.SendEnterBackgroundMessage();
        hooks.Disconnect();
        hooks.SendEnterFoegroundMessage();
        game.Within(5, () => CountReconnects() == 1);
        game.Seconds(2);

        hooks.Reconnect();
        game.Within(5, () => CountReconnects() == 2);
        game.Seconds(2);

        int CountReconnects() => game.Recorder.All<cspb.CharacterLoginReq>().Count(request => request.isReconnect);
    });

    [Fact]
    public void Tour_of_the_shell() => Play.AtStage(6, game =>
    {
        Open<UIMainView>(game);
        game.Seconds(.5f);
        Tour.Add("shell-dialogue");
        UITutorialDialogue.Close();
        TutorialMgr.I.FinishStep(TutorStep.STEP_START_DIALOGUE);
        Picture<UIMainView>("main");
        TutorialMgr.I.FinishStep(TutorStep.STEP_BATTLE_BTN);
        UITutorialTip.Show(WndMgr.Get<UIMainView>()!.canvas!, "The enemy is waiting. Lead your soldiers out!", game.Node(Battle));
        game.Seconds(.5f);
        Tour.Add("shell-tip");
        UITutorialTip.Close();
        Picture<UIHero>("collection");
        game.Click("0-0/Card2");
        game.Seconds(1);
        Tour.Add("shell-soldier");
        game.Back();
        game.Seconds(.3f);
        var bar = TopResourceMgr.I.ShowTopRes(WndMgr.Get<UIHero>()!.rectTransform, 0);
        bar.SetReturnCallBack(true, null);
        bar.Fly(GameCurrencyEnum.CURRENCY_GOLD);
        game.Seconds(.55f);
        Tour.Add("shell-coins");
        WndMgr.Hide<UIHero>();
        Popup<UIGameSetting>("settings");
        Popup<UILanguage>("language");
        Popup<UITheme>("themes");
        Popup<UIThemeItem>("theme");
        Popup<UIAccountChoose>("account");
        Popup<UIAccountConnect>("account-link");
        Open<UIMergeSoldierHint>(game);
        game.Seconds(1);
        Tour.Add("merge-hint");
        game.Seconds(2);
        Tour.Add("merge-hint-done");
        game.Click("Animation/CloseBtn");
        game.Seconds(3);

        void Picture<T>(string name) where T : UIBase, new()
        {
            Open<T>(game);
            Tour.Add($"shell-{name}");
        }

        void Popup<T>(string name) where T : UIBase, new()
        {
            Picture<T>(name);
            game.Back();
        }
    }, window: true);

    static void PastTutorial(Action<PlayDriver> test, [CallerMemberName] string name = "") => Play.AtStage(6, game =>
    {
        ServerGameData.I.UpdateTutorialStep((int)TutorStep.STEP_NONE);
        Open<UIMainView>(game);
        test(game);
    }, name: name);

    static void Open<T>(PlayDriver game) where T : UIBase, new()
    {
        var window = WndMgr.Show<T>();
        game.Until(() => window.IsShow);
        game.Seconds(.7f);
    }
}
