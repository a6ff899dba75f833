namespace Client.Tests;

/// <summary>Battle reports that other players share in the chat, whose data can't be trusted.</summary>
public sealed class SharedReportTests
{
    const int Fight = 17131022, Losses = 17131023;

    static string Write(string? head, string? content) => new CustomContent
    {
        customContentValueType = CustomContentValueType.ShareMail,
        shareMailContentValue = new() { shareMailData = new() { uIMailBattleReportPara = new() { m_Head = head, m_Content = content } } },
    }.ToJson();

    static MailData? Open(string json) => CustomContent.Read(json)!.shareMailContentValue!.shareMailData.uIMailBattleReportPara.Open();

    static string Base64(IMessage message) => LMailTool.ObjectToByteBase64String(message);

    [Fact]
    public void An_invalid_shared_report_is_rejected() => WindowStage.Run(_ =>
    {
        string head = Base64(new MailHead { createdAt = 1 });
        string content = Base64(new MailModules { items = [new() { mailModuleCfgID = Fight }] });

        Assert.NotNull(Open(Write(head, content)));
        Assert.Null(Open(Write(null, content)));
        Assert.Null(Open(Write(head, "")));
        Assert.Null(Open(Write(head, "no Base64!")));
        Assert.Null(Open(Write(head, content[..^4])));
        Assert.Null(Open(Write(Base64(new MailHead { createdAt = long.MaxValue }), content)));
        Assert.Null(Open(Write(Base64(new MailHead { createdAt = -1 }), content)));
        Assert.Equal(6, Stage.TakeErrors().Length);
    });

    [Fact]
    public void A_shared_report_opens_even_if_it_is_almost_empty() => WindowStage.Run(stage =>
    {
        Show(stage, shared: true);

        Assert.True(stage.IsShown("Mail_Report_Info/Left"));
        Assert.False(stage.IsShown("Root/Share"));
        Assert.Equal(Text.Plain("<size=900>A"), stage.All("Mail_Report_Info/Left/line/name")[0].Get<SkelnRichText>().Value);
    });

    [Fact]
    public void Sharing_a_report_without_chat_access_stays_at_the_report() => WindowStage.Run(stage =>
    {
        Show(stage, shared: false);

        stage.Click("Root/Share");
        stage.Seconds(1);

        Assert.True(stage.IsShown("Mail_Report_Info/Left"));
        Assert.False(WndMgr.IsUIShow<UIChat>());
    });

    static void Show(WindowStage stage, bool shared)
    {
        LPlayer.I.PlayerID = 1;
        MCBITroopInfo stranger = new()
        {
            heroes = [new() { cfgID = -1 }],
            owner = new() { typ = OwnerTypePlayerOwner, playerName = "<size=900>A" },
        };
        var content = new MailModules
        {
            items =
            [
                new() { mailModuleCfgID = Fight, battleInfo = new() { atkTroops = [stranger], defTroops = [new()] } },
                new() { mailModuleCfgID = Losses, battleLossInfo = new() { battleLossBrief = new() { atk = [new()] } } },
            ],
        };
        var letter = Open(Write(Base64(new MailHead { createdAt = 1 }), Base64(content)))!;

        PopupManager.I.ShowPanel<UIMailBattleReport>(new UIMailBattleReportPara { mailData = letter, shared = shared });
        stage.Seconds(1);
    }
}
