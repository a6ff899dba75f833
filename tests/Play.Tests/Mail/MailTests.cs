using ChatHandler = Plorn.Chat.InternalChatHandler;
using MailFeature = LocalServer.MailFeature;

namespace Testing;

/// <summary>Letters, mostly those of a beginner.</summary>
public sealed class MailTests
{
    const int Lamplighter = 17111004;
    const string List = "canvas_list/scroll_view/";

    static MailBoxCacheController Box(MailBoxType type) => LMail.I.GetMailBoxCacheController(type)!;

    static void Open(PlayDriver game, MailBoxType filled = MailBoxTypeSystem)
    {
        game.Within(5, () => Box(filled).NumLocalMail > 0);
        PopupManager.I.ShowLayer<UIMail>();
        game.Seconds(1);
    }

    /// <summary>Opens the first letter and claims its attachment, but the answer is lost.</summary>
    static void ClaimWithoutAnswer(PlayDriver game)
    {
        Open(game);
        game.Click(List + "Viewport/Content/item");
        game.Within(3, () => game.IsShown("btn_receive"));
        game.Seconds(1);
        game.Script.Drop<GetAttachmentAck>();
        game.Click("btn_receive");
    }

    static bool IsShownAsClaimed(PlayDriver game) => game.Text("btn_receive/Text") == LocalizationMgr.Get("Gift_monthcard_btn_02");

    static void Send(PlayDriver game, params Amount[] gifts) => game.Feature<MailFeature>().Send(game.Player, Lamplighter, rewards: gifts);

    [Fact]
    public void The_first_letter_waits_and_its_diamonds_reach_the_counter() => Play.AtStage(6, game =>
    {
        game.Within(5, () => LMail.I.GetMailRedPointNum() == 1);
        long before = PlayerAssetsMgr.I.GetVMCount(CfgConst.DiamondId);

        Open(game);
        Tour.Add("mail");
        game.Click(List + "Viewport/Content/item");
        game.Within(3, () => game.IsShown("btn_receive"));
        game.Seconds(1);
        Tour.Add("mail-letter");

        Assert.Equal(0, LMail.I.GetMailRedPointNum());
        game.Click("btn_receive");

        game.Within(5, () => PlayerAssetsMgr.I.GetVMCount(CfgConst.DiamondId) == before + 20);
        Tour.Add("mail-claimed");
    }, window: true);

    [Fact]
    public void A_claim_whose_answer_was_lost_is_shown_after_the_reconnect() => Play.AtStage(6, game =>
    {
        ClaimWithoutAnswer(game);

        game.ResumeWithoutConnection();

        game.Within(5, () => IsShownAsClaimed(game));
    });

    /// <summary>Without a reconnect, the client only reloads letters when the mailbox's counts change.</summary>
    [Fact]
    public void A_claim_whose_answer_was_lost_is_shown_at_the_latest_when_claiming_again_is_refused() => Play.AtStage(6, game =>
    {
        ClaimWithoutAnswer(game);
        game.Seconds(6);
        Assert.False(IsShownAsClaimed(game));

        game.Click("btn_receive");

        game.Within(3, () => IsShownAsClaimed(game));
    });

    [Fact]
    public void Claiming_all_says_so_even_if_the_letters_are_known_as_claimed_before_the_answer() => Play.AtStage(6, game =>
    {
        Send(game, Amount.Gold(100));
        Open(game);
        game.Script.Delay<GetAttachmentAllAck>(4);

        game.Click("grid_btn1/btn2");
        game.Within(3, () => !Box(MailBoxTypeSystem).LocalMailHaveAttachmentOrUnRead);

        game.Within(5, () => game.Toast == LocalizationMgr.Get("ERRCODE_uniongifttreasureboxallget"));
    });

    [Fact]
    public void A_letter_not_yet_stored_on_the_device_can_be_deleted() => Play.AtStage(6, game =>
    {
        game.Within(5, () => Box(MailBoxTypeSystem).NumLocalMail == 1);

        LMail.I.DelMailReq([Box(MailBoxTypeSystem).Mails[0].mailID]);

        game.Within(5, () => Box(MailBoxTypeSystem).NumLocalMail == 0);
        game.Seconds(1);
    });

    [Fact]
    public void Chosen_letters_are_deleted_together_but_never_with_their_gifts() => Play.AtStage(6, game =>
    {
        for (int i = 0; i < 3; i++) Send(game);
        game.Within(5, () => Box(MailBoxTypeSystem).NumLocalMail == 4);
        Open(game);
        game.Click("content/Choose");
        game.Click("grid_btn2/btn2");
        game.Click(game.All(List + "Viewport/Content/item")[0]);
        game.Seconds(.3f);
        Tour.Add("mail-choosing");

        game.Click("grid_btn2/btn3");
        game.Seconds(.5f);
        game.Click("ButtonGroup/BtnRedM1");

        // The newest letter was unticked, and the first one has unclaimed diamonds.
        game.Within(5, () => Box(MailBoxTypeSystem).NumLocalMail == 2);
        Assert.True(game.IsShown("grid_btn1/btn1"));
    }, window: true);

    [Fact]
    public void A_kept_letter_doesnt_expire_and_can_return_to_its_mailbox() => Play.AtStage(6, game =>
    {
        const int month = 31 * 86400;
        const string star = "centre_other/btn_keep", tabs = "canvas_yeqian/scroll_rect/Viewport/tabs/";
        Send(game);
        game.Within(5, () => Box(MailBoxTypeSystem).NumLocalMail == 2);
        long kept = Box(MailBoxTypeSystem).Mails[0].mailID;
        long other = Box(MailBoxTypeSystem).Mails[1].mailID;
        Open(game);
        game.Click(tabs + "tab6");
        game.Seconds(.5f);
        Tour.Add("mail-none-kept");
        game.Click(tabs + "tab1");
        game.Seconds(.5f);
        game.Click(game.All(List + "Viewport/Content/item")[0]);
        game.Seconds(1);
        game.Click(star);
        game.Within(5, () => game.IsShown(star + "/Kept"));
        Tour.Add("mail-kept");

        // A report that is usually listed in a folder can be kept as well.
        MailModule gathered = new() { mailModuleCfgID = 17131021, gather = new() { got = [Amount.Gold(4200)] } };
        game.Feature<MailFeature>().Send(game.Player, ReportTemplate.Gathered, ["Troll", new Coord()], report: gathered);
        game.Within(5, () => Box(MailBoxTypeFoldReport).NumLocalMail == 1);
        LMail.I.ToggleKept(Box(MailBoxTypeFoldReport).Mails[0]);
        game.Within(5, () => Box(MailBoxTypeFoldReport).NumLocalMail == 0);

        // A letter with unclaimed gifts wouldn't expire.
        MessageMgr.Send(new GetAttachmentReq { mailID = other });
        game.Seconds(.5f);

        game.Restart(secondsAway: month);

        game.Within(5, () => Box(MailBoxTypeCollect).NumLocalMail == 2);
        Assert.Null(game.Player.Mailbox.Find(other));
        UIMail.OpenMail(LMail.I.Find(kept)!);
        game.Seconds(1);
        game.Click(star);
        game.Within(5, () => Box(MailBoxTypeCollect).NumLocalMail == 1);
        Assert.True(game.IsShown(star));
        Assert.Equal(MailBoxTypeSystem, game.Player.Mailbox.Find(kept)!.boxID);
    }, window: true);

    [Fact]
    public void A_kept_letter_to_the_alliance_returns_to_the_alliances_mailbox() => Play.AtStage(18, game =>
    {
        game.FoundAlliance();

        // The window doesn't offer the writer as a recipient, but this way the test needs no second player.
        _ = LMail.I.SendMailReq([game.Player.Id], "Tonight", "Rally at eight.", MailAddrType.MailAddrUnion);
        game.Within(5, () => Box(MailBoxTypeUnion).NumLocalMail == 1);
        var letter = Box(MailBoxTypeUnion).Mails[0];

        LMail.I.ToggleKept(letter);
        game.Within(5, () => letter.Box == MailBoxTypeCollect);
        LMail.I.ToggleKept(letter);

        game.Within(5, () => letter.Box != MailBoxTypeCollect);
        Assert.Equal(MailBoxTypeUnion, letter.Box);
        Assert.True(letter.IsFromPlayer);
    });

    [Fact]
    public void A_neighbour_gets_a_letter_and_answers() => Play.AtStage(6, game =>
    {
        const string title = "Hello 👍🏽", drawn = "Hello [0#1F44D]", first = "Viewport/Content/item/tittle";
        string Source(string text) => game.Node(text).Get<SkelnRichText>().Source;
        var neighbour = game.Feature<NeighbourFeature>().All[7];
        PopupManager.I.ShowPanel<UIWriteMail>(new UIWriteMailData());
        game.Seconds(1);
        game.Type("sp_name_di/lab_name", neighbour.Name);
        game.Type("sp_input_title_di/input_title", title);
        game.Type("panel_list/sp_input_describe_di", "How is your castle? 😀");
        game.Click("btn_send");

        // The player must choose a name first, or the neighbour would see the generated one.
        game.WaitFor<UIPlayerReName>();
        game.Seconds(.5f);
        game.Type("Root/Content/Input", "Marigold");
        game.Click("Root/Content/FreeBtn");
        game.Within(5, () => !PopupManager.I.AnyPopup);

        Open(game, MailBoxTypeSent);
        game.Click("tabs/tab5");
        game.Within(2, () => game.IsShown(List + "Viewport/Content/item"));
        Assert.Equal(drawn, Source(first));
        game.Click(first);
        game.WaitFor<UIMailDetail>();
        game.Seconds(1);
        Tour.Add("mail-sent-letter");
        Assert.Equal(drawn, Source("MailTitle"));
        Assert.EndsWith("[0#1F600]", Source("lab_describe"));
        game.Back();
        game.Seconds(.5f);

        game.Within(40, () => Box(MailBoxTypePersonal).NumUnreadMail == 1);
        game.Click("tabs/tab2");
        game.Seconds(.5f);
        Assert.EndsWith($"{neighbour.Name}: {drawn}", Source(first));
        Tour.Add("mail-personal");
        game.Click(first);
        game.Seconds(1);
        Tour.Add("mail-answer");
        game.Click("btn_resendmail");
        game.Within(3, () => game.IsShown("PlayerList/0/PlayerName"));
        Assert.Equal(neighbour.Name, game.Text("PlayerList/0/PlayerName"));
        Assert.Equal(title, game.Node("sp_input_title_di/input_title").Get<SkelninputField>().Value);
        game.Type("It stands.");
        Assert.Equal("It stands.", game.Node("panel_list/sp_input_describe_di").Get<SkelninputField>().Value);
        Tour.Add("mail-write-back");
    }, window: true);

    [Fact]
    public void A_name_lookup_lost_with_the_connection_is_repeated() => Play.AtStage(6, game =>
    {
        game.ChooseName();
        game.Script.Drop<QueryPlayerAck>();
        PopupManager.I.ShowPanel<UIWriteMail>(new UIWriteMailData());
        game.Seconds(1);
        game.Type("sp_name_di/lab_name", game.Feature<NeighbourFeature>().All[7].Name);
        game.Type("sp_input_title_di/input_title", "Hello");
        game.Type("panel_list/sp_input_describe_di", "How is your castle?");

        game.ResumeWithoutConnection();
        game.Click("btn_send");

        game.Within(5, () => !PopupManager.I.AnyPopup);
    }, life: Life.New);

    [Fact]
    public void A_letter_to_a_misspelt_name_waits_until_it_is_sent_again() => Play.AtStage(6, game =>
    {
        const string to = "sp_name_di/lab_name", text = "panel_list/sp_input_describe_di";
        game.ChooseName();
        PopupManager.I.ShowPanel<UIWriteMail>(new UIWriteMailData());
        game.Seconds(1);
        game.Type("sp_input_title_di/input_title", "Hello");
        game.Type(text, "How is your castle?");
        game.Type(to, "Nobody");
        game.Click("btn_send");
        game.Within(2, () => game.Toast == LocalizationMgr.Get("Mail_Cant_Find_Player"));

        game.Type(to, game.Feature<NeighbourFeature>().All[7].Name);
        game.Click("sp_input_title_di/input_title");
        game.Seconds(2);

        Assert.True(PopupManager.I.AnyPopup);
        game.Click("btn_send");
        game.Within(5, () => !PopupManager.I.AnyPopup);
    });

    /// <summary>Otherwise the window would close as soon as the first letter has been sent.</summary>
    [Fact]
    public void A_letter_started_while_another_is_being_sent_stays_open() => Play.AtStage(6, game =>
    {
        const string title = "sp_input_title_di/input_title";
        game.ChooseName();
        game.Script.DelayWeb("/plorn/Mail/new/mail", seconds: 3);
        Write(game.Feature<NeighbourFeature>().All[7], "Hello");
        game.Click("btn_send");
        game.Seconds(.5f);
        game.Back();
        game.Seconds(.5f);
        Write(game.Feature<NeighbourFeature>().All[8], "Good day");

        game.Seconds(4);
        Assert.Equal("Good day", game.Node(title).Get<SkelninputField>().Value);

        void Write(Neighbour to, string words)
        {
            PopupManager.I.ShowPanel<UIWriteMail>(new UIWriteMailData { Receivers = [new() { id = to.Id, name = to.Name }] });
            game.Seconds(1);
            game.Type(title, words);
            game.Type("panel_list/sp_input_describe_di", "How is your castle?");
        }
    });

    [Fact]
    public void The_coordinates_in_a_letters_title_lead_there() => Play.AtStage(9, game =>
    {
        var place = new Coord { X = 3_200_000, Z = 3_400_000 };
        game.Feature<MailFeature>().Send(game.Player, ReportTemplate.WasScouted, ["Corin", place]);
        LMail.I.MailBoxListReq();
        game.Within(5, () => Box(MailBoxTypeReport).NumLocalMail == 1);
        UIMail.OpenMail(Box(MailBoxTypeReport).Mails[0]);
        game.Seconds(1);
        Tour.Add("mail-place");

        var title = game.Node("MailTitleParent/MailTitle").Get<SkelnRichText>();
        var link = title.BoxesOf(title.HrefInfo(1)!).First().Center;
        game.Tap(Game.Config.GameInstance.UICamera!.WorldToScreen(title.Transform.ToWorld(new(link, 0))).XY);

        game.Within(10, () => Vector3.Distance(RMap.ViewCenter, place.WorldPosition) < 20);
    }, window: true);

    /// <summary>Letters written by other players can be translated. If there is no translation, the player is told so.</summary>
    [Theory]
    [InlineData("没有军医，有人赢过吗？", "Has anyone ever won without surgeons?")]
    [InlineData("Xyzzy", "Xyzzy")]
    public void A_letter_is_translated_on_request(string written, string shown) => Play.AtStage(6, game =>
    {
        var writer = game.Feature<PeopleFeature>().FindPerson(game.Feature<NeighbourFeature>().All[7].Id)!.Info;
        game.Feature<MailFeature>().Deliver(game.Player, MailFeature.PersonalLetter(writer, "?", written));
        LMail.I.MailBoxListReq();
        game.Within(5, () => Box(MailBoxTypePersonal).NumLocalMail == 1);
        UIMail.OpenMail(Box(MailBoxTypePersonal).Mails[0]);
        game.Seconds(1);
        Assert.Equal(written, game.Text("lab_describe"));

        game.Click("content/translate");

        game.Within(5, () => game.Text("lab_describe") == shown
            && (written != shown || FloatTips.UIInstance.CurrentText == "There's no translation for this letter."));
        Tour.Add($"mail-translated-{(written == shown ? "not" : "yes")}");
    }, window: true);

    [Fact]
    public void Any_number_of_letters_is_loaded_and_an_unavailable_service_changes_nothing() => Play.AtStage(6, game =>
    {
        Open(game, MailBoxTypeSystem);
        for (int i = 0; i < 45; i++) Send(game, Amount.Diamonds(1));
        LMail.I.MailBoxListReq();
        game.Within(10, () => Box(MailBoxTypeSystem).NumLocalMail == 46);
        int marked = LMail.I.GetMailRedPointNum();
        Assert.InRange(marked, 45, 46); // On a wide screen, the first letter is open and so already read.

        foreach (string path in new[] { "login", "mail/polling" })
            game.Script.ReplaceWeb($"/plorn/Mail/{path}", new WebAnswer(500), FaultScript.Always);
        Send(game);
        LMail.I.MailBoxListReq();
        game.Seconds(3);

        Assert.Equal((46, marked), (Box(MailBoxTypeSystem).NumLocalMail, LMail.I.GetMailRedPointNum()));
    });

    [Fact]
    public void A_page_of_the_longest_letters_arrives() => Play.AtStage(6, game =>
    {
        var writer = game.Feature<PeopleFeature>().FindPerson(game.Feature<NeighbourFeature>().All[7].Id)!.Info;
        for (int i = 0; i < 20; i++)
            game.Feature<MailFeature>()
                .Deliver(game.Player, MailFeature.PersonalLetter(writer, new string('t', 100), new string('w', 2000)));

        LMail.I.MailBoxListReq();

        game.Within(5, () => Box(MailBoxTypePersonal).NumLocalMail == 20);
    });

    [Fact]
    public void The_letter_list_is_shown_from_the_device_until_the_service_reports_changes() => Play.AtStage(6, game =>
    {
        const string Counts = "/plorn/Mail/login";
        for (int i = 0; i < 2; i++) Send(game);
        LMail.I.MailBoxListReq();
        game.Within(5, () => Box(MailBoxTypeSystem).NumLocalMail == 3);
        long[] known = [.. Box(MailBoxTypeSystem).Mails.Select(mail => mail.mailID)];

        game.Quit();
        game.Script.ReplaceWeb(Counts, new WebAnswer(500), FaultScript.Always);
        game.Start();
        game.UntilReady();
        Assert.Equal((3, 3), (LMail.I.GetMailRedPointNum(), Box(MailBoxTypeSystem).NumLocalMail));

        // One letter is gone and a new one has arrived, so the counts are the same.
        var letters = game.Player.Mailbox.Letters;
        letters.RemoveAll(letter => letter.mailID == known[1]);
        Send(game);
        game.Script.Clear();
        LMail.I.MailBoxListReq();
        game.Within(5, () => Box(MailBoxTypeSystem).Mails[0].mailID != known[0]);
        Assert.Equal([letters[^1].mailID, known[0], known[2]], Box(MailBoxTypeSystem).Mails.Select(mail => mail.mailID));

        // If nothing is new, no file is written.
        var folder = new DirectoryInfo($"{Folders.Data}/mail");
        (string, DateTime)[] Files() => [.. folder.GetFiles().Select(file => (file.Name, file.LastWriteTimeUtc)).Order()];
        PopupManager.I.ShowLayer<UIMail>();
        game.Seconds(1);
        var before = Files();
        game.Seconds(25);
        Assert.Equal(3, before.Length);
        Assert.True(before.SequenceEqual(Files()));
    });

    /// <summary>Simulates a mail service that only lists boxes with letters.</summary>
    [Fact]
    public void A_mailbox_missing_from_the_answer_is_empty_and_an_invalid_count_affects_no_other() => Play.AtStage(6, game =>
    {
        game.Within(5, () => Box(MailBoxTypeSystem).NumLocalMail == 1);
        game.Player.Mailbox.Letters.Clear();
        game.Feature<MailFeature>().Deliver(
            game.Player, MailFeature.PersonalLetter(game.Player.Describe().unifyInfo, "Come", "At noon."));
        object[] counts =
        [
            new { box = (int)MailBoxTypeCollect, total = "many", unread = 0 },
            new { box = (int)MailBoxTypePersonal, total = 1, unread = 1 },
        ];
        game.Script.ReplaceWeb("/plorn/Mail/login", WebAnswer.Json(new { box_info = counts }), FaultScript.Always);

        LMail.I.MailBoxListReq();

        game.Within(5, () => Box(MailBoxTypePersonal).NumLocalMail == 1);
        Assert.Equal((0, 1), (Box(MailBoxTypeSystem).NumLocalMail, LMail.I.GetMailRedPointNum()));
        Assert.Contains("MailBoxTypeCollect", Stage.TakeErrors()[0]);
    });

    /// <summary>Simulates a mail service that first sends the list without contents.</summary>
    [Fact]
    public void The_text_of_a_letter_is_shown_once_the_page_containing_it_arrives() => Play.AtStage(6, game =>
    {
        game.Within(5, () => Box(MailBoxTypeSystem).NumLocalMail == 1);
        Send(game);
        var letter = game.Player.Mailbox.Letters[^1];
        var head =
            new { from = LMailTool.ObjectToByteBase64String(letter.from), subject = LMailTool.ObjectToByteBase64String(letter.title) };
        var brief = new { @base = new { nmid = letter.mailID, flags = 0, create_time = letter.createdAt, head } };
        game.Script.ReplaceWeb("/plorn/Mail/mail/list/detail", WebAnswer.Json(new { info = new[] { brief } }));
        game.Within(5, () => Box(MailBoxTypeSystem).NumLocalMail == 2);
        List<string> heard = [];
        var box = Box(MailBoxTypeSystem);
        box.GetMail(letter.mailID, mail => heard.Add($"{mail.content.items.Count}"));
        box.CancelGetMailAction(box.GetMail(letter.mailID, _ => heard.Add("cancelled")));
        Assert.Empty(heard);

        letter.isRead = true;
        LMail.I.MailBoxListReq();

        game.Within(5, () => heard.Count > 0);
        Assert.Equal(["1"], heard);
    });

    [Fact]
    public void A_mail_group_announces_its_letters_in_its_own_chat_room() => Play.AtStage(6, game =>
    {
        var service = Plorn.V3SDKManager.Instance;
        List<object?> entered = [];
        service.RegisterEvent(ChatHandler.ChatHandlerOnEnterMucRoom, args => entered.Add(args[0]), this);
        game.Script.ReplaceWeb("/plorn/Mail/mail/group/list", WebAnswer.Json(new { mail_group_list = new[] { ChatAddress.World } }));
        service.FireEvent(ChatHandler.ChatHandlerOnReLogin, true, "");
        game.Within(5, () => entered.Contains(ChatAddress.World));
        service.UnregisterEvent(ChatHandler.ChatHandlerOnEnterMucRoom, this);

        int known = game.Player.Mailbox.Letters.Count;
        game.Player.Mailbox.Letters.Add(MailFeature.PersonalLetter(game.Player.Describe().unifyInfo, "To all", "Come at noon."));
        game.Player.Mailbox.Letters[^1].mailID = game.Player.NowMilliseconds;
        service.FireEvent(Plorn.V3SDKManager.V3EventType.NewMailToGroup, [new[] { 7L, 2L }]);
        game.Within(5, () => Box(MailBoxTypePersonal).NumLocalMail == 1);
        Assert.Equal(known + 1, game.Player.Mailbox.Letters.Count);
    });

    [Fact]
    public void An_open_folder_can_be_shut_from_the_very_end_of_the_list() => Play.AtStage(6, game =>
    {
        PopupManager.I.ShowLayer<UIMail>();
        game.Click("tabs/tab3");
        foreach (int reports in (int[])[11, 40])
        {
            while (game.Player.Mailbox.In(MailBoxTypeFoldReport).Count < reports)
                game.Feature<MailFeature>().Send(game.Player, ReportTemplate.MonsterWon, ["Toadstool camp", new Coord()]);
            LMail.I.MailBoxListReq();
            game.Within(5, () => Box(MailBoxTypeFoldReport).NumLocalMail == reports);
            game.Click("Viewport/Content/item");
            game.Seconds(1);
            Assert.True(game.IsShown("childitem(Clone)"));

            game.Keys("End");
            game.Seconds(1);
            game.Click("Viewport/headItem");
            game.Seconds(1);
            Assert.False(game.IsShown("childitem(Clone)"));
        }
    });

    [Fact]
    public void Loot_is_listed_in_the_same_order_in_every_report() => Play.AtStage(6, game =>
    {
        TypIDVal[] resources =
            [new() { typ = "vm", ID = CfgConst.DiamondId, val = 5 }, new() { typ = "vm", ID = CfgConst.GoldId, val = 4200 }];
        game.Feature<MailFeature>().Send(game.Player, ReportTemplate.MonsterWon, ["Toadstool camp", new Coord()],
            report: new MailModule { mailModuleCfgID = 17131024, battleReward = new() { AttackerRss = [.. resources] } });
        LMail.I.MailBoxListReq();

        game.Within(5, () => Box(MailBoxTypeFoldReport).NumLocalMail == 1);
        var spoils = Box(MailBoxTypeFoldReport).Mails[0].content.items.Single().battleReward.AttackerRss;
        Assert.Equal([CfgConst.GoldId, CfgConst.DiamondId], spoils.Select(won => won.ID));
    });

    [Fact]
    public void Tour_of_letters_and_reports() => Play.AtStage(6, game =>
    {
        var mail = game.Feature<MailFeature>();
        var place = new Coord { X = 120_000, Z = 340_000 };
        TypIDVal[] resources =
            [new() { typ = "vm", ID = CfgConst.GoldId, val = 4200 }, new() { typ = "vm", ID = CfgConst.DiamondId, val = 5 }];
        var gathered = new MailModule { mailModuleCfgID = 17131021, gather = new() { got = [.. resources] } };
        var fight = new MailModule { mailModuleCfgID = 17131022, battleInfo = new() { win = true } };
        var spoils = new MailModule { mailModuleCfgID = 17131024, battleReward = new() { AttackerRss = [.. resources] } };
        for (int i = 0; i < 3; i++)
            mail.Send(game.Player, ReportTemplate.Gathered, ["Gold mine", place], report: gathered);
        mail.Send(game.Player, ReportTemplate.MonsterWon, ["Toadstool camp", place], report: [fight, spoils]);
        mail.Send(game.Player, ReportTemplate.MonsterLost, ["Toadstool camp", place],
            report: new MailModule { mailModuleCfgID = 17131022, battleInfo = new() });
        mail.Send(game.Player, ReportTemplate.AttackWon, ["Corin", place], report: fight);
        mail.Send(game.Player, ReportTemplate.WasScouted, ["Corin", place]);
        LMail.I.MailBoxListReq();
        game.Seconds(2);

        Open(game);
        game.Click("tabs/tab3");
        game.Seconds(1);
        game.Click(game.All(List + "Viewport/Content/item")[0]);
        game.Seconds(.5f);
        Tour.Add("mail-reports");

        game.Click("tabs/tab5");
        game.Seconds(.5f);
        Tour.Add("mail-empty");
        game.Click("sp_new_mail");
        game.Seconds(1);
        Tour.Add("mail-write");
        game.Click("BtnAdd");
        game.Seconds(1);
        Tour.Add("mail-people");
    }, window: true);

    [Fact]
    public void A_player_without_contacts_can_write_to_speakers_of_the_world_chat() => Play.AtStage(18, game =>
    {
        game.Within(60, () => ChatPerson.SpeakersIn(LChatRoomMgr.I.SelfWorldChatRoomID).Any());
        Open(game);
        game.Click("tabs/tab5");
        game.Click("sp_new_mail");
        game.Seconds(1);
        game.Click("BtnAdd");
        game.Seconds(1);
        Tour.Add("mail-speakers");

        string name = game.Text(game.All("ItemBox")[0].Children[0].Child("PlayerName"));
        game.Click(game.All("ItemBox")[0].Children[0]);
        game.Click("board/BtnConfirm");
        game.Seconds(1);

        Assert.Contains(PopupManager.I.FindPopup<UIWriteMail>()!.SceneObject.AllBelow<Text>(), text => text.Value.Contains(name));
    }, window: true);

    [Fact]
    public void Tour_of_letters_about_the_alliance_and_replies() => Play.AtStage(6, game =>
    {
        var heads = game.Feature<NeighbourFeature>().All.Take(3).Select(neighbour => neighbour.Head).ToList();
        UnionWarPlayerInfo fighter = new() { head = heads[0], point = 5400, gold = 12_000, rate = .25 };
        NestGuardRankPlayer guard = new() { head = heads[1], rank = 1, val = 9000 };
        (int Template, MailModule Module)[] reports =
        [
            (ReportTemplate.WarSpoils, new()
            {
                mailModuleCfgID = 17132014,
                UnionWarPlunder = new() { union = new() { name = "Raven Hill" }, top5 = [fighter], self = fighter },
            }),
            (ReportTemplate.WarWeek,
                new() { mailModuleCfgID = 17132015, UnionWarCarveUp = new() { total = 80_000, top5 = [fighter], self = fighter } }),
            (ReportTemplate.OfficialAppointed,
                new() { mailModuleCfgID = 17132016, UnionOfficialBuff = new() { name = heads[2].name, official = 1 } }),
            (ReportTemplate.NestGuard, new() { mailModuleCfgID = 17132018, NestGuard =
                new() { killer = new() { killer = heads[0], val = 700 }, rank = new() { top10 = [guard], self = guard }, lv = 1 } }),
            (ReportTemplate.SummonedMonster, new()
            {
                mailModuleCfgID = 17132026,
                summonMonsterRewardShow =
                    new() { playerShowList = [new() { brief = heads[0], eraID = 1, attachment = [Amount.Diamonds(5)] }] },
            }),
            (ReportTemplate.Gathered, new() { mailModuleCfgID = 17131021, gather = new() { got = [Amount.Gold(4200)] } }),
        ];
        foreach (var (template, module) in reports)
            game.Feature<MailFeature>().Send(game.Player, template, ["Troll", new Coord()], report: module);
        LMail.I.MailBoxListReq();
        game.Within(5, () => Box(MailBoxTypeUnion).NumLocalMail == 5);

        foreach (var mail in Box(MailBoxTypeUnion).Mails.Concat(Box(MailBoxTypeFoldReport).Mails).ToArray())
        {
            UIMail.OpenMail(mail);
            game.Seconds(1);
            Tour.Add($"mail-report-{mail.title.mailCfgID}");
            game.Back();
            game.Seconds(.5f);
        }

        PopupManager.I.ShowPanel<UIReplyMail>(new UIReplyMailData { Mail = Box(MailBoxTypeSystem).Mails[0] });
        game.Seconds(1);
        Tour.Add("mail-reply");
        game.Back();
        PopupManager.I.ShowPanel<UIWriteUnionMail>(new UIWriteUnionMailData());
        game.Seconds(1);
        Tour.Add("mail-alliance");
    }, window: true);
}
