namespace Client.Tests;

public class LetterTests
{
    [Fact]
    public void A_letter_about_a_fight_opens_its_report_from_any_mailbox() => WindowStage.Run(stage =>
    {
        MCBITroopInfo troop = new() { owner = new() { typ = OwnerTypePlayerOwner, playerName = "Corin" } };

        Open(
            stage,
            new() { mailModuleCfgID = 17131022, battleInfo = new() { atkTroops = [troop], defTroops = [troop] } },
            new() { mailModuleCfgID = 17131023, battleLossInfo = new() { battleLossBrief = new() { atk = [new()], def = [new()] } } });

        Assert.True(stage.IsShown("Mail_Report_Info/Left"));
        Assert.Null(PopupManager.I.FindPopup<UIMailDetail>());
    });

    /// <summary>Members get reports about fights for their alliance's land, and can read those that others share.</summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void A_report_reads_as_written_for_players_who_were_not_in_the_fight(
        bool attackersWin, bool isForDefenders) => WindowStage.Run(_ =>
    {
        LPlayer.I.PlayerID = 1;
        MCBITroopInfo Troop(long owner) => new() { owner = new() { typ = OwnerTypePlayerOwner, playerID = owner } };
        var result = attackersWin ? BattleResultWin : BattleResultDead;
        var report = BattleReport.Read(LetterWith(
            new()
            {
                mailModuleCfgID = 17131022,
                battleInfo = new() { atkTroops = [Troop(2)], defTroops = [Troop(3)], win = attackersWin != isForDefenders },
            },
            new() { mailModuleCfgID = 17131023, battleLossInfo = new() { battleLossBrief = new() { atk = [new()], def = [new()] } } },
            new() { mailModuleCfgID = 17131027, plunder = new() { AttackerState = result } }))!;

        Assert.Equal((isForDefenders ? 3 : 2, attackersWin != isForDefenders ? BattleResultEnum.Win : BattleResultEnum.Faild), (
            report.Mine.Leader.playerID, report.Result));
    });

    [Fact]
    public void A_scout_report_introduces_the_scouted_player() => WindowStage.Run(stage =>
    {
        Open(stage, new MailModule
        {
            mailModuleCfgID = 17131003,
            scoutPlayer = new() { playerName = "Corin", intllLvl = 7, pos = new() { X = 12_000, Z = 34_000 } },
        });

        var page = PopupManager.I.FindPopup<UIMailDetail>()!.SceneObject;
        var card = page.FindBelow<UIMailScoutPlayerInfo>()!;
        Assert.Equal("Corin", card._Name.Value);
        Assert.EndsWith("7", card._fight.Value);
        Assert.Equal("X:12 Y:34", card._posDes.Value);
    });

    /// <summary>A report with text of its own is shown as a letter that contains the fight.</summary>
    [Fact]
    public void A_letter_with_its_own_text_shows_the_fight_as_a_part_of_it() => WindowStage.Run(stage =>
    {
        MCBIPlayerInfo corin = new()
        {
            typ = OwnerTypePlayerOwner, playerName = "Corin", cityLv = 7, pos = new() { X = 12_000, Z = 34_000 },
        };
        MCBIPlayerInfo boars = new() { typ = OwnerTypeNpcOwner, npcTroopCfgID = 4, npcLevel = 3 };
        TypIDVal food = new() { typ = AssetType.Vm, ID = ConfigID.VM_Corn, val = 1200 };
        Open(
            stage,
            new() { mailModuleCfgID = MailModuleKind.Text, text = new() { fallbackText = "Thank you for your help." } },
            new()
            {
                mailModuleCfgID = 17131022,
                battleInfo = new() { atkTroops = [new() { owner = corin }], defTroops = [new() { owner = boars }] },
            },
            new()
            {
                mailModuleCfgID = 17131023,
                battleLossInfo = new()
                {
                    battleLossBrief = new()
                    {
                        atk = [new() { typ = OwnerTypePlayerOwner, combatPower = 3200, total = 400, minor = 12 }],
                        def = [new() { typ = OwnerTypeNpcOwner, total = 200, dead = 50, minor = 25 }],
                    },
                },
            },
            new()
            {
                mailModuleCfgID = 17131027,
                plunder = new() { AttackerState = BattleResultWin, AttackerRss = [food], DefenderRss = [food] },
            },
            new()
            {
                mailModuleCfgID = 17131025,
                firstBloodReward = new() { AttackerState = BattleResultWin, AttackerRss = [food] },
            });
        Tour.Add("letter-fight");

        Assert.Equal("X:12 Y:34", stage.Text("Attacker/Place"));
        Assert.Equal("37%", stage.Text("Defender/Numbers"));
        Assert.Equal(
            ["Resources won", "First victory!", "Resources lost", "Defeat"],
            [.. stage.All("Attacker/Title").Concat(stage.All("Defender/Title")).Select(title => title.Get<Text>().Value)]);
        Assert.Equal("-1,200", stage.Text("Defender/Goods/0/Text"));
    }, window: true);

    [Theory]
    [InlineData(17111301)]
    [InlineData(17111302)]
    [InlineData(17111303)]
    public void A_gathering_report_says_how_the_gathering_ended(int template) => WindowStage.Run(stage =>
    {
        var report = LetterWith(new MailModule { mailModuleCfgID = 17131021, gather = new() });
        report.title.mailCfgID = template;
        report.title.headline = report.title.subhead = new() { args = [new(), new()] };
        UIMail.OpenMail(report);
        stage.Seconds(1);

        Assert.Equal(LocalizationMgr.Get(CH<CMail>.I(template)!.LcContent!.Txt), stage.Text("ContentText"));
    });

    [Fact]
    public void Text_written_by_players_is_shown_literally() => WindowStage.Run(_ =>
    {
        const int personal = 17111201;
        MailTextArg giant = new() { type = MailTextArgTypeString, strv = "<size=900>I" };
        MailTextArg tag = new() { type = MailTextArgTypeUnionNickname, strv = "<b>" };

        MailFormatter.FormatTitle(new()
        {
            mailCfgID = personal,
            headline = new() { args = [tag, giant] },
            subhead = new() { args = [giant] },
        }, out string title, out string subhead);

        Assert.Contains(Text.Plain("<size=900>I"), title);
        Assert.Contains(Text.Plain("<b>"), title);
        Assert.Equal(Text.Plain("<size=900>I"), subhead);
    });

    [Fact]
    public void A_letter_is_restored_from_the_device_but_not_from_a_damaged_file() => WindowStage.Run(_ =>
    {
        LPlayer.I.PlayerID = 42;
        LMailHelper.SaveMail(LetterWith(new MailModule { mailModuleCfgID = 17131003 }));

        var letter = LMailHelper.LoadMail(5)!;
        Assert.Equal((5, 17131003, MailBoxTypeSystem), (letter.mailID, letter.content.items.Single().mailModuleCfgID, letter.Box));

        string path = Path.Combine(Folders.Data, "mail", "42_mail_5");
        byte[] whole = File.ReadAllBytes(path);
        for (int length = 0; length < whole.Length - sizeof(int); length += 7)
        {
            File.WriteAllBytes(path, whole[..length]);
            Assert.Null(LMailHelper.LoadMail(5));
        }
    });

    static void Open(WindowStage stage, params MailModule[] modules)
    {
        LPlayer.I.PlayerID = 1;
        UIMail.OpenMail(LetterWith(modules));
        stage.Seconds(1);
    }

    static MailData LetterWith(params MailModule[] modules) =>
        new(new MailHead { mailID = 5, isRead = true, from = new(), title = new() }, new MailModules { items = [.. modules] },
            MailBoxTypeSystem);
}
