namespace Client.Tests;

public class FeedbackTests
{
    [Theory]
    [InlineData(EMsgBoxType.one_nc, ButtonColorGroup.Default, "BtnBlueM1", false)]
    [InlineData(EMsgBoxType.one, ButtonColorGroup.Golden, "BtnGoldM1", true)]
    [InlineData(EMsgBoxType.two, ButtonColorGroup.RedBlue, "BtnRedM1 BtnBlueM1", true)]
    [InlineData(EMsgBoxType.two_nc, ButtonColorGroup.Default, "BtnBlueM1 BtnGoldM1", false)]
    [InlineData(EMsgBoxType.zero_nc, ButtonColorGroup.Default, "", true)] // otherwise it could never be closed
    public void A_box_shows_the_buttons_of_its_type(
        EMsgBoxType type, ButtonColorGroup colors, string buttons, bool closable) => WindowStage.Run(stage =>
    {
        UIMsgBox.Push(type, "Title", "Words", new("First"), new("Second"), colors);
        var group = stage.WaitFor<UIMsgBox>().GetChild("CentreOther/Board/Content/ButtonGroup")!;

        var shown = group.Children.Where(button => stage.IsShown(button)).OrderBy(button => stage.PositionOf(button).X).ToArray();

        Assert.Equal(buttons, string.Join(' ', shown.Select(button => button.Name)));
        Assert.Equal(new[] { "First", "Second" }.Take(shown.Length), shown.Select(button => stage.Text(button)));
        Assert.Equal(closable, stage.IsShown("CloseBtn"));
    });

    [Fact]
    public void A_box_opened_by_an_answer_stays_while_the_answered_one_closes() => WindowStage.Run(stage =>
    {
        UIMsgBox.Push(EMsgBoxType.one, "", "Leave?", new("Yes", () => UIMsgBox.Push(EMsgBoxType.one, "", "Really?", new("Yes"))));

        stage.Click("BtnBlueM1");
        Assert.Equal("Really?", stage.Text("TxtInfo"));

        // The second click of a double click must not answer the new box.
        stage.Click("BtnBlueM1");
        Assert.True(PopupManager.I.AnyPopup);

        stage.Seconds(1);
        stage.Click("BtnBlueM1");
        Assert.False(PopupManager.I.AnyPopup);
    });

    [Fact]
    public void The_confirm_button_saves_the_choice_not_to_be_asked_again() => WindowStage.Run(stage =>
    {
        int closed = 0;
        MaskGameData.I.SecondConfirm.Clear();
        UIMsgBox.Push(EMsgBoxType.two, "", "", true, OpenSecondEnum.BuyHeroBag, new("No"), new("Yes"), new() { func = _ => closed++ });

        stage.Click("CheckBox");
        stage.Click("BtnGoldM1");

        Assert.True(MaskGameData.I.SecondConfirm[(int)OpenSecondEnum.BuyHeroBag]);
        Assert.Equal(1, closed);
    });

    [Theory]
    [InlineData(EMsgBoxType.one_nc, false, false, "")] // a single button that only closes the box
    [InlineData(EMsgBoxType.one_nc, true, false, "open")]
    [InlineData(EMsgBoxType.two_nc, true, false, "open")]
    [InlineData(EMsgBoxType.two_nc, true, true, "agreed")]
    public void Enter_presses_the_main_button_only_if_it_allows_that_or_is_alone_and_just_closes_the_box(
        EMsgBoxType type, bool acts, bool takesEnter, string outcome) => WindowStage.Run(stage =>
    {
        string agreed = "";
        MsgBoxBtnParam main = new("Yes", acts ? () => agreed = "agreed" : null) { AcceptsEnter = takesEnter };
        UIMsgBox.Push(type, "", "Leave?", type == EMsgBoxType.one_nc ? main : new("No"), main);
        stage.WaitFor<UIMsgBox>();

        stage.Type("\n");
        stage.Settle();

        Assert.Equal(outcome, PopupManager.I.AnyPopup ? "open" : agreed);
    });

    [Fact]
    public void The_back_key_closes_a_box_as_its_cross_does() => WindowStage.Run(stage =>
    {
        List<string> answers = [];
        UIHelper.OpenConfirmPop(() => answers.Add("yes"), () => answers.Add("no"));
        stage.Settle();

        stage.Back();

        Assert.False(PopupManager.I.AnyPopup);
        Assert.Equal("no", Assert.Single(answers));
    });

    [Fact]
    public void The_disconnect_box_ignores_the_back_key_and_replaces_the_previous_one() => WindowStage.Run(stage =>
    {
        string pressed = "";
        stage.OpenPanel<UINote>(new UINoteData());
        UIMsgBox.PushNetDisconnectBox(() => pressed += "old");
        UIMsgBox.PushNetErrorCodeBox(() => pressed += "new", "42");
        stage.WaitFor<BoxNetDisconnect>();

        stage.Back();
        Assert.EndsWith("[42]", stage.Text("TxtInfo"));
        stage.Click("BtnBlueM1");

        Assert.Equal("new", pressed);
        Assert.Null(PopupManager.I.FindPopup<BoxNetDisconnect>());
        Assert.NotNull(PopupManager.I.FindPopup<UINote>());
    });

    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)] // still loading
    [InlineData(true, false)] // covered
    public void Clearing_the_screen_doesnt_close_the_disconnect_box(bool covered, bool atOnce) => WindowStage.Run(stage =>
    {
        bool pressed = false;
        stage.OpenPanel<UINote>(new UINoteData());
        UIMsgBox.Push(EMsgBoxType.one, "", "Leave?", new("Yes"));
        UIMsgBox.PushNetDisconnectBox(() => pressed = true);
        if (covered) UIMsgBox.Push(EMsgBoxType.one, "", "Really?", new("Yes"));
        if (!atOnce) stage.Settle();

        PopupManager.I.ClearAllDeepUI();
        stage.WaitFor<BoxNetDisconnect>();
        stage.Click("BtnBlueM1");

        Assert.True(pressed);
        Assert.False(PopupManager.I.AnyPopup);
    });

    [Theory]
    [InlineData(false, "a1b")]
    [InlineData(true, "AB")]
    public void The_input_popup_returns_what_its_validator_accepts(bool validates, string expected) => WindowStage.Run(stage =>
    {
        string? given = null;
        stage.OpenDialog<UIPopInput>(new UIPopInputData
        {
            configCallBack = text => given = text,
            tagInputLimitCallBack = validates ? (_, _, typed) => char.IsDigit(typed[0]) ? "" : typed.ToUpperInvariant() : null,
        });

        stage.Type("a1b");
        stage.Click("BtnConfirm");

        Assert.Equal(expected, given);
        Assert.False(PopupManager.I.AnyPopup);
    });

    [Fact]
    public void Enter_moves_from_the_first_field_to_the_second_and_then_submits_both() => WindowStage.Run(stage =>
    {
        (string, string)? given = null;
        stage.OpenDialog<UIPopInput>(new UIPopInputData { isAllianceName = true, configCallBack2 = (tag, name) => given = (tag, name) });

        stage.Type("MIL\n");
        Assert.Null(given);
        stage.Type("Millers\n");

        Assert.Equal(("MIL", "Millers"), given);
        Assert.False(PopupManager.I.AnyPopup);
    });

    [Theory]
    [InlineData("DiamondBtn", "bought")]
    [InlineData("CloseBtn", "declined")]
    public void A_purchase_box_is_already_closed_when_it_calls_back(string button, string expected) => WindowStage.Run(stage =>
    {
        List<string> heard = [];
        stage.OpenPanel<UIMsgPop>(new UIMsgPopData
        {
            BtnData = new(ConfigID.VM_Diamond, 0),
            BtnClickCallBack = () => Hear("bought"),
            BtnCloseCallBack = () => Hear("declined"),
        });

        stage.Click(button);

        Assert.Equal([expected], heard);

        void Hear(string answer) => heard.Add(PopupManager.I.AnyPopup ? "still open" : answer);
    });

    [Fact]
    public void A_reward_box_has_a_cell_for_each_reward_of_the_request_on_top() => WindowStage.Run(stage =>
    {
        TypIDVal gold = new() { typ = "vm", ID = ConfigID.VM_Gold, val = 500 };
        stage.OpenDialog<UIMsgRewardBox>(new UIMsgRewardBoxData { rewards = [gold, gold, gold] });
        stage.OpenDialog<UIMsgRewardBox>(new UIMsgRewardBoxData());
        Assert.False(stage.IsShown("Rewards"));

        stage.Click("btns/button");
        stage.Settle();

        Assert.Equal(3, stage.Node("Rewards").Children.Count(cell => stage.IsShown(cell)));
    });

    [Fact]
    public void A_hint_shows_the_data_of_each_request() => WindowStage.Run(stage =>
    {
        string chosen = "";
        foreach (string words in new[] { "first", "second" })
        {
            stage.OpenDialog<UIHint>(new UIHintData { description = words, buttonData = [new("Red", () => chosen += words), new("Blue")] });
            stage.Click("BtnRedM1");
        }

        Assert.Equal("firstsecond", chosen);
    });

    [Fact]
    public void A_dialogue_points_after_a_delay_closes_on_any_click_and_may_have_no_speaker() => WindowStage.Run(stage =>
    {
        var dialog = stage.OpenPanel<UIDialog>(new UIDialogData { DialogRoleID = 1, content = "MENU_buy_cap", showHelpAni = true });
        Assert.Equal("Buy", stage.Text("Desc"));
        Assert.True(stage.IsShown("Skeletal"));
        Assert.False(stage.IsShown("hand"));
        stage.Seconds(3);
        var hand = dialog.GetChild("Root/help/handTr")!.Transform;
        Assert.InRange(Vector3.Distance(stage.Node("hand").Transform.Position, hand.Position), 0, .01f);

        stage.Tap(stage.PositionOf("Desc"));
        Assert.False(PopupManager.I.AnyPopup);
        stage.OpenPanel<UIDialog>(new UIDialogData { content = "MENU_reconnect_cap" });

        Assert.Equal("Reconnect", stage.Text("Desc"));
        Assert.False(stage.IsShown("Skeletal"));
        Assert.True(stage.IsShown("hand"));
    });

    [Fact]
    public void The_waiting_screen_closes_five_seconds_after_it_was_last_opened() => WindowStage.Run(stage =>
    {
        Clock.Scale = 0;
        stage.OpenDialog<UIWaiting>().Close();
        stage.Seconds(2);
        stage.OpenDialog<UIWaiting>();

        stage.Seconds(4);
        Assert.True(PopupManager.I.AnyPopup);
        stage.Seconds(1);
        Assert.False(PopupManager.I.AnyPopup);
    });

    [Fact]
    public void A_toast_replaces_the_last_one_and_disappears_by_itself_even_while_paused() => WindowStage.Run(stage =>
    {
        Clock.Scale = 0;
        FloatTips.FloatMsg("First");
        stage.Seconds(1);
        FloatTips.FloatMsg("Skipped");
        FloatTips.FloatMsg("Last");

        stage.Seconds(1);
        Assert.Equal(["Last"], stage.All("Txt").Select(toast => stage.Text(toast)));
        stage.Seconds(4);
        Assert.Empty(stage.All("Txt"));
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_toast_settles_where_it_covers_no_text(bool isThereFirst) => WindowStage.Run(stage =>
    {
        if (isThereFirst) FloatTips.FloatMsg("Saved");
        stage.Seconds(1);
        UIMsgBox.Push(EMsgBoxType.one, "Title", string.Join('\n', Enumerable.Repeat("A long story", 20)), new("First"));
        stage.Settle();

        if (!isThereFirst) FloatTips.FloatMsg("Saved");
        stage.Seconds(1);

        float pixels = Screen.Height / Screen.Units.Y;
        float away = Math.Abs(stage.PositionOf("Txt").Y - stage.PositionOf("TxtInfo").Y);
        Assert.True(away > stage.Node("TxtInfo").RectTransform.Size.Y / 2 * pixels);
        Assert.True(stage.IsShown("Txt"));
    });

    [Fact]
    public void A_toast_makes_room_for_text_that_reappears_when_a_window_closes() => WindowStage.Run(stage =>
    {
        UIMsgBox.Push(EMsgBoxType.one, "Title", string.Join('\n', Enumerable.Repeat("A long story", 20)), new("First"));
        var cover = stage.OpenDialog<UIRoster>(new UIRosterData());
        FloatTips.FloatMsg("Saved");
        stage.Seconds(1);

        cover.Close();
        stage.Seconds(1);

        float pixels = Screen.Height / Screen.Units.Y;
        float away = Math.Abs(stage.PositionOf("Txt").Y - stage.PositionOf("TxtInfo").Y);
        Assert.True(away > stage.Node("TxtInfo").RectTransform.Size.Y / 2 * pixels);
    });

    [Fact]
    public void A_toast_doesnt_cover_a_reminder_banner() => WindowStage.Run(stage =>
    {
        stage.Resize(1920, 1080);
        stage.OpenWindow<UIPlayerProgress>();
        var reminder = PlayerProgressData.CreateData();
        reminder.id = (int)SelfProcessTp.SelfProc_DailyQuest;
        reminder.des = "Done: Beat 2 foes";
        reminder.num = 2;
        EventMgr.FireEvent(TEventType.PlayerProgress, reminder);
        stage.Seconds(1);

        float pixels = Screen.Height / Screen.Units.Y;
        var onBanner = (stage.PositionOf("Root/Bg/Count/Bar/Text") - new Vector2(Screen.Width, Screen.Height) / 2) / pixels;
        Assert.NotEqual(onBanner, ToastPlacement.Find(onBanner, new(300, 92)));
        var overItsEnd = onBanner + new Vector2(600, 0);
        Assert.NotEqual(overItsEnd, ToastPlacement.Find(overItsEnd, new(300, 92)));
    });

    [Fact]
    public void A_toast_doesnt_cover_the_new_power() => WindowStage.Run(stage =>
    {
        stage.OpenPanel<UINote>(new UINoteData { words = "The harvest is in." });
        FloatTips.FloatKey("Formation_Text_34");
        PowerFloatTips.I.FloatPower(21_850, 21_900);
        stage.Seconds(.6f);

        float pixels = Screen.Height / Screen.Units.Y;
        float away = Math.Abs(stage.PositionOf("Txt").Y - stage.PositionOf("PowerText").Y);
        Assert.True(away > 92 * pixels);
    });

    [Fact]
    public void A_toast_doesnt_cover_the_title_of_a_window() => WindowStage.Run(stage =>
    {
        stage.Resize(1920, 1080);
        stage.OpenPanel<UINote>(new UINoteData { words = "The harvest is in." });
        stage.Settle();

        var title = (stage.PositionOf("Root/TitleText") - new Vector2(Screen.Width, Screen.Height) / 2) / (Screen.Height / Screen.Units.Y);
        Assert.NotEqual(title, ToastPlacement.Find(title, new(300, 92)));
    });

    [Fact]
    public void A_refusal_shows_a_toast_unless_a_listener_handles_it_silently() => WindowStage.Run(stage =>
    {
        void SendRefusal<T>(T answer) where T : IMessage => MessageMgr.Notify(typeof(T), answer);
        stage.OpenWindow<UINotice>(new UINoticeData());

        SendRefusal(new ResearchCityTechAck { errCode = ErrCodeTechIsUpgrading });
        Assert.Equal("This research is already under way", stage.Toast);
        SendRefusal(new ClickTechAck { err = ErrCodeTechNotExist });
        Assert.Equal("There's no such technology", stage.Toast);

        MessageMgr.RegisterMsg<ClickTechAck>(this, _ => { }, silentRefusal: true);
        SendRefusal(new ClickTechAck { err = ErrCodeTechHasLocked });
        Assert.Equal("There's no such technology", stage.Toast);

        MessageMgr.UnregisterMsg(this);
        SendRefusal(new ClickTechAck { err = ErrCodeTechHasLocked });
        Assert.Equal("This technology isn't open yet", stage.Toast);
    });

    [Fact]
    public void New_mail_and_used_items_show_toasts() => WindowStage.Run(stage =>
    {
        FloatTips.I.Init();
        EventMgr.FireEvent(TEventType.MailNewMail, new List<MailBoxType> { MailBoxTypeSent });
        Assert.Null(stage.Toast);
        EventMgr.FireEvent(TEventType.MailNewMail, new List<MailBoxType> { MailBoxTypeSent, MailBoxTypeUnion });
        Assert.Equal("You have new mail", stage.Toast);

        var small = new CItem { Id = 7, LcUsetip = new() { Txt = "got {0}", Args = [new() { Val = 2 }, new() { Val = 3 }] } };
        var large = new CItem { Id = 9, LcUsetip = new() { Txt = "got {0}", Args = [new() { Val = 1000 }] } };
        TableSet.Current = TestTables.Of(small, large);
        EventMgr.FireEvent(TEventType.UseItemAck, new UseItemAck
        {
            useItems = { new() { ID = 9, val = 2 }, new() { ID = 7, val = 4 }, new() { ID = 8, val = 1 } },
        });
        Assert.EndsWith("got 2020", stage.Toast);
        EventMgr.FireEvent(TEventType.ItemStoreBuyUseAck, new ItemStoreBuyUseAck { cfgID = 9, count = 3 });
        stage.Seconds(1);
        Assert.EndsWith("got 3000", stage.Toast);
    });

    [Theory]
    [InlineData(1000, 2030, "2,030", "+1,030")]
    [InlineData(1030, 1025, "1,025", "-5")]
    public void The_power_banner_counts_up_to_the_difference(long before, long now, string value, string offset) => WindowStage.Run(stage =>
    {
        PowerFloatTips.I.FloatPower(before, now);

        stage.Seconds(.6f);
        Assert.Equal((value, offset), (stage.Text("PowerText"), stage.Text("AddText")));
        stage.Seconds(2);
        Assert.False(stage.IsShown("PowerText"));
    });

    /// <summary>Otherwise code that waits for the first list would wait forever.</summary>
    [Fact]
    public void Lists_of_rewards_that_are_cleared_together_all_call_back() => WindowStage.Run(stage =>
    {
        List<int> closed = [];
        for (int i = 1; i <= 2; i++)
        {
            int number = i;
            stage.OpenPanel<UIGetRewardList>(new UIGetRewardListData { callBack = () => closed.Add(number) });
        }

        PopupManager.I.ClearAllPanel();
        stage.Seconds(1);
        Assert.Equal([2, 1], closed);
    });
}
