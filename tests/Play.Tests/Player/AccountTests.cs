namespace Testing;

/// <summary>Tests linking the account to a passport, and logging in to it from another device.</summary>
public sealed class AccountTests
{
    const string First = "Google/GoogleOn", Name = "Root/Name", SignIn = "Root/SignInBtn";

    [Fact]
    public void A_new_device_switches_to_the_linked_account_and_stays_there() => Play.AtStage(6, game =>
    {
        Link(game, "Marigold", "tea at noon");
        Assert.Equal("(Marigold)", game.Text("Google/GoogleOff/Text/BindText"));
        game.Seconds(1);
        Tour.Add("account-linked");
        long first = LPlayer.I.PlayerID;

        RestartAsNewDevice(game);
        Assert.NotEqual(first, LPlayer.I.PlayerID);

        OpenRows(game, "BtnGold");
        game.Click(First);
        game.Click("ButtonGroup/BtnRedM1");
        Show(game, "marigold", "tea at noon");
        game.Within(20, () => LPlayer.I.PlayerID == first);
        game.UntilReady();
        Assert.Equal("", Assert.Single(LoginMgr.I.GetCacheAccounts()).password);

        // If the passport service fails once, the game must not log in to the device's own account.
        game.Quit();
        game.Script.ReplaceWeb("/plorn/Auth/passport/renew", new LocalServer.WebAnswer(503), times: 2);
        game.Start();
        game.UntilReady();
        Assert.Equal(first, LPlayer.I.PlayerID);
        Assert.DoesNotContain(Stage.Logged, line => line.Text.Contains("tea at noon"));
        PopupManager.I.ShowPanel<UISet>();
        game.Seconds(1);
        Tour.Add("settings-with-account");

        // The same applies if the service keeps failing, unless the player chooses the device's own account.
        game.Quit();
        game.Script.ReplaceWeb("/plorn/Auth/passport/renew", new LocalServer.WebAnswer(503), LocalServer.FaultScript.Always);
        game.Start();
        Assert.Equal(LocalizationMgr.Get("Login_linked_city_away"), game.Box(within: 60));
        Assert.Empty(game.Recorder.All<AuthReq>());
        Stage.TakeErrors();
    }, window: true);

    [Fact]
    public void An_account_linked_by_another_player_is_refused_and_a_cancelled_switch_changes_nothing() => Play.AtStage(6, game =>
    {
        Link(game, "Marigold", "tea at noon");

        RestartAsNewDevice(game);
        long second = LPlayer.I.PlayerID;
        OpenRows(game, "BtnGreen");
        game.Click("FaceBook/GoogleOn");
        Show(game, "Marigold", "tea");
        game.Within(3, () => game.Text("Root/Error") == LocalizationMgr.Get("Account_sheet_taken"));
        Show(game, "Marigold", "tea at noon");
        game.Within(5, () => game.IsShown("FaceBook/GoogleOn") && IsToast(game, "MENU_acc_bind_fail_already"));

        CloseAll();
        OpenRows(game, "BtnGold");
        game.Click(First);
        game.Click("ButtonGroup/BtnRedM1");
        game.Within(5, () => game.IsShown(SignIn));
        game.Back();
        game.Within(5, () => IsToast(game, "MENU_acc_switch_fail"));
        game.Seconds(2);

        Assert.Equal((second, LoginAuthType.Anonymous), (LPlayer.I.PlayerID, LoginMgr.I.loginData.logintype));
        Assert.NotEqual("", Plorn.V3SDKManager.Instance.AccountToken);
        game.Restart();
        Assert.Equal(second, LPlayer.I.PlayerID);
    });

    [Fact]
    public void Cancelling_a_switch_after_switching_away_and_back_keeps_chat_and_letters() => Play.AtStage(6, game =>
    {
        Link(game, "Marigold", "tea at noon");
        long first = LPlayer.I.PlayerID;

        RestartAsNewDevice(game);
        long own = LPlayer.I.PlayerID;
        Link(game, "Tansy", "milk at ten");
        CloseAll();
        SwitchTo("Marigold", "tea at noon", first);
        SwitchTo("Tansy", "milk at ten", own);

        OpenRows(game, "BtnGold");
        game.Click("FaceBook/GoogleOn");
        Show(game, "Tansy", "milk at ten");
        game.Within(5, () => IsToast(game, "Account_Toast_Already_Login"));
        game.Click(First);
        game.Within(5, () => game.IsShown(SignIn));
        game.Back();

        game.Within(8, () => Plorn.Utils.GlobalUtil.sCharacterJwtToken != "");
        Assert.Equal($"{game.Server.Accounts.OwnerOf(own)!.Id}", Plorn.V3SDKManager.Instance.AccountId);

        void SwitchTo(string name, string password, long player)
        {
            OpenRows(game, "BtnGold");
            game.Click(First);
            Show(game, name, password);
            game.Within(20, () => LPlayer.I.PlayerID == player);
            game.UntilHud();
            game.Seconds(1);
        }
    });

    /// <param name="frames">Number of frames between the sign-in and the restart.</param>
    [Theory]
    [InlineData(1)]
    [InlineData(30)]
    [InlineData(150)]
    public void An_interrupted_switch_ends_in_one_of_the_two_accounts(int frames) => Play.AtStage(6, game =>
    {
        Link(game, "Marigold", "tea at noon");
        long first = LPlayer.I.PlayerID;

        RestartAsNewDevice(game);
        long second = LPlayer.I.PlayerID;
        OpenRows(game, "BtnGold");
        game.Click(First);
        game.Click("ButtonGroup/BtnRedM1");
        Show(game, "Marigold", "tea at noon");
        game.Frames(frames);
        game.Restart();

        Assert.Contains(LPlayer.I.PlayerID, (long[])[first, second]);
        Assert.Equal(2, game.Server.Accounts.All.Sum(account => account.Characters.Count));
    });

    static void CloseAll()
    {
        PopupManager.I.ClosePopup<UISwitchAccount>();
        PopupManager.I.ClosePopup<UIBinded>();
        PopupManager.I.ClosePopup<UISet>();
    }

    static bool IsToast(PlayDriver game, string key) => game.Toast == LocalizationMgr.Get(key);

    static void OpenRows(PlayDriver game, string button)
    {
        PopupManager.I.ShowPanel<UISet>();
        game.Within(2, () => game.IsShown("Account/Button"));
        game.Seconds(.5f);
        game.Click("Account/Button");
        game.Click($"BindTipPanel/{button}");
        game.Within(2, () => game.IsShown("SwitchAccountPanel"));
    }

    /// <summary>Links the player's account to a passport with the given name.</summary>
    static void Link(PlayDriver game, string name, string password)
    {
        OpenRows(game, "BtnGreen");
        game.Click(First);
        Show(game, name, password);
        game.Within(5, () => game.IsShown("Google/GoogleOff"));
    }

    static void Show(PlayDriver game, string name, string password)
    {
        game.Within(5, () => game.IsShown(SignIn));
        game.Type(Name, $"{name}\t{password}");
        game.Click(SignIn);
    }

    /// <summary>Restarts the game on the same server without the client's saved settings, as on a new device.</summary>
    static void RestartAsNewDevice(PlayDriver game)
    {
        game.Quit();
        KeyStore.DeleteAll();
        game.Start();
        game.UntilHud();
    }
}
