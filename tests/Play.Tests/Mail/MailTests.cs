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
}
