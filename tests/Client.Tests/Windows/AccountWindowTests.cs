namespace Client.Tests;

/// <summary>The account window, the notification switches, and the older windows that the game no longer opens.</summary>
public class AccountWindowTests
{
    [Fact]
    public void Tour_of_the_account() => WindowStage.Picture("account", stage => stage.OpenPanel<UIBinded>());

    [Fact]
    public void Tour_of_the_channels() => WindowStage.Picture("account-channels", stage =>
    {
        SetMgr.I.isBinded = true;
        LoginMgr.I.AddBingInfo(LoginAuthType.Facebook);
        stage.OpenPanel<UISwitchAccount>();
    });

    [Theory]
    [InlineData(PassportUse.Link)]
    [InlineData(PassportUse.SignIn)]
    public void Tour_of_the_sheet(PassportUse use) => WindowStage.Picture($"account-sheet-{use}", stage =>
    {
        stage.OpenDialog<AccountSheet>(new AccountSheetData { Number = 1, Use = use });
        stage.Type("Root/Name", "Marigold");
        stage.Type("Root/Password", "tea at noon");
        stage.Frames(2);

        Assert.Equal("•••••••••••", stage.Text("Root/Password/Value"));
    });

    [Fact]
    public void The_account_sheet_takes_the_keyboard_focus_each_time_it_opens() => WindowStage.Run(stage =>
    {
        foreach (string name in (string[])["Marigold", "Tamsin"])
        {
            stage.OpenDialog<AccountSheet>(new AccountSheetData { Number = 1, Use = PassportUse.Link });
            stage.Type(name);
            Assert.Equal(name, stage.Text("Root/Name"));

            stage.Click("Root/CancelBtn");
            stage.Seconds(1);
        }
    });

    [Fact]
    public void Tour_of_a_failed_switch() => WindowStage.Picture("account-fail", stage => stage.OpenPanel<UIChangeAccountFail>());

    [Fact]
    public void Tour_of_the_rating() => WindowStage.Picture("rating", stage => stage.OpenPanel<UIGrade>());

    [Fact]
    public void Tour_of_the_notifications() => WindowStage.Picture("notifications", stage => stage.OpenPanel<UIMessagePushSwitch>());

    [Fact]
    public void Tour_of_the_older_settings() => WindowStage.Picture("older-settings", stage => stage.OpenWindow<UISetting>());

    [Fact]
    public void Tour_of_the_older_sounds() => WindowStage.Picture("older-sounds", stage => stage.OpenWindow<UIGeneral>());

    [Fact]
    public void Tour_of_the_older_notifications() =>
        WindowStage.Picture("older-notifications", stage => stage.OpenWindow<UINotifications>());

    [Fact]
    public void Tour_of_the_terms() => WindowStage.Picture("terms", stage =>
    {
        int agreed = 0;
        stage.OpenWindow<UILoginProtocol>(new UILoginProtocolData { callback = _ => agreed++ });
        stage.Click("Animation/BtnGreen");
        Assert.Equal(0, agreed);
    });

    [Fact]
    public void The_terms_can_be_accepted_once_they_are_ticked() => WindowStage.Run(stage =>
    {
        int agreed = 0;
        stage.OpenWindow<UILoginProtocol>(new UILoginProtocolData { callback = _ => agreed++ });

        stage.Click("Agree");
        stage.Click("Animation/BtnGreen");

        Assert.Equal(1, agreed);
        Assert.False(WndMgr.IsUIShow<UILoginProtocol>());
    });

    [Fact]
    public void Tour_of_the_older_chronicle() => WindowStage.Picture("older-chronicle", stage =>
    {
        var chronicle = ChronicleGameData.I;
        chronicle.InitData();
        chronicle.UpdateChronicleData(1, 5000, 2, -1, GameTime.Time, 2);
        chronicle.UpdateChronicleData(2, 2400, 1, -1, GameTime.Time, 2);
        chronicle.UpdateChronicleData(3, 1200, 0, 90_000_000, -1, 1);
        stage.OpenLayer<UIChronicle>();
    });
}
