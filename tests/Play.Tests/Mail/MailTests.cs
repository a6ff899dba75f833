using cspb;
using DeepUI;
using LocalServer;
using Logic;
using UI;
using MailFeature = LocalServer.MailFeature;

namespace Testing.Mail;

/// <summary>Letters of a player at stage 6, with whom mail has just opened.</summary>
public sealed class MailTests
{
    const int Lamplighter = 17111004;
    const string List = "canvas_list/scroll_view/";

    static void Open(PlayDriver game)
    {
        PopupManager.I.ShowLayer<UIMail>();
        game.Within(5, () => game.IsShown(List + "Viewport/Content/item"));
    }

    static void Send(PlayDriver game, params Amount[] gifts) => game.Feature<MailFeature>().Send(game.Player, Lamplighter, rewards: gifts);

    [Fact]
    public void The_first_letter_waits_and_its_diamonds_reach_the_counter() => Play.AtStage(6, game =>
    {
        game.Within(5, () => LMail.I.GetMailRedPointNum() == 1);
        long before = PlayerAssetsMgr.I.GetVMCount(11151002);

        Open(game);
        Tour.Add("mail");
        game.Click(List + "Viewport/Content/item");
        game.Within(3, () => game.IsShown("btn_receive"));
        game.Seconds(1);
        Tour.Add("mail-letter");
        game.Click("btn_receive");

        game.Within(5, () => PlayerAssetsMgr.I.GetVMCount(11151002) == before + 20);
        game.Within(5, () => LMail.I.GetMailRedPointNum() == 0);
        Tour.Add("mail-claimed");
    }, window: true);

    [Fact]
    public void Tour_of_letters_and_reports() => Play.AtStage(6, game =>
    {
        var mail = game.Feature<MailFeature>();
        var place = new Coord { X = 120_000, Z = 340_000 };
        TypIDVal[] resources = [new() { typ = "vm", ID = 11151001, val = 4200 }, new() { typ = "vm", ID = 11151002, val = 5 }];
        var gathered = new MailModule { mailModuleCfgID = 17131021, gather = new() { got = [.. resources] } };
        var fight = new MailModule { mailModuleCfgID = 17131022, battleInfo = new() { win = true } };
        var spoils = new MailModule { mailModuleCfgID = 17131024, battleReward = new() { AttackerRss = [.. resources] } };
        for (int i = 0; i < 3; i++) mail.Send(game.Player, ReportTemplate.Gathered, ["Gold mine", place], report: gathered);
        mail.Send(game.Player, ReportTemplate.MonsterWon, ["Toadstool camp", place], report: [fight, spoils]);
        mail.Send(game.Player, ReportTemplate.MonsterLost, ["Toadstool camp", place], report: new MailModule { mailModuleCfgID = 17131022, battleInfo = new() });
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

        game.Click("tabs/tab2");
        game.Seconds(.5f);
        Tour.Add("mail-empty");
        game.Click("sp_new_mail");
        game.Seconds(1);
        Tour.Add("mail-write");
        game.Click("BtnAdd");
        game.Seconds(1);
        Tour.Add("mail-people");
    }, window: true);
}
