namespace Testing;

public sealed class DevelopmentTests
{
    [Fact]
    public void A_developer_chooses_account_and_character_and_has_the_console_after_each_login() => Play.BeforeStart(game =>
    {
        KeyStore.Set(Entrance.EnvironmentPrefKey, (int)EnvironmentType.Dev);
        game.Start();
        ChooseAccount();
        game.UntilReady();
        UseConsole();

        Script.Logo.Main.ReStart();
        game.UntilReady();
        UseConsole();

        game.Quit();
        game.Start();
        ChooseAccount();
        game.Within(30, () => PopupManager.I.FindPopup<UIRoleSwitch>() is { IsShow: true });
        game.Click("Account1");
        game.Click("Root/Content/RightBtn");
        game.UntilReady();
        UseConsole();

        void ChooseAccount()
        {
            game.Click("ChangeAccount/Root/BtnClose", within: 20);
        }

        void UseConsole()
        {
            int stage = game.Player.Progress.Stage;
            game.Click("BtnShow");
            game.Click("Tabs/Quick");
            game.Click("Item/Left");
            game.Click("UIGmWindow(Clone)/Root/BtnClose");
            Assert.Equal(stage + 10, game.Player.Progress.Stage);
        }
    });
}
