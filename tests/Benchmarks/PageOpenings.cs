using DeepUI;
using Logic;
using Testing;
using UI;

namespace Benchmarks;

/// <summary>
/// Measures how long the largest pages take to open, for the first time and again:
/// <c>dotnet run -c Release --project tests/Benchmarks -- pages</c>, or <c>pages 1080 1920</c> for another window size. Each time is also
/// given as a multiple of the time for the settings, a small page, to compare results from different machines. Drawing isn't counted.
/// </summary>
static class PageOpenings
{
    const int Rounds = 8, Frames = 30, Stage = 36;

    static readonly (string Name, Action Open)[] pages =
    [
        ("Settings", () => PopupManager.I.ShowLayer<UISet>()),
        ("Packs", () => ShopMgr.I.OpenGiftPanel(ShopTabEnum.Limited)),
        ("Chests", () => ShopMgr.I.OpenGiftPanel(ShopTabEnum.Treasure)),
        ("VIP levels", () => PopupManager.I.ShowLayer<UIVip>()),
        ("Events", () => PopupManager.I.ShowLayer<UIActivityMain>()),
        ("Arena", () => PopupManager.I.ShowLayer<UIArenaMain>()),
        ("Ranking", () => PopupManager.I.ShowLayer<UIRanking>()),
        ("Bonds and gates", () => PopupManager.I.ShowLayer<UIDefendGate>()),
        ("Barracks", () => PopupManager.I.ShowLayer<UIEvo>()),
        ("Eras", () => PopupManager.I.ShowLayer<UIEra>()),
        ("Mail", () => PopupManager.I.ShowLayer<UIMail>()),
    ];

    public static void Run(int width, int height) => Play.AtStage(Stage, game =>
    {
        game.Resize(width, height);
        PopupManager.I.ClearAllDeepUI();
        double unit = 0;
        foreach (var (name, open) in pages)
        {
            double anew = Least(() => PopupManager.I.DisposeAllPopup());
            double again = Least(() => { });
            if (unit == 0) unit = anew;
            Console.WriteLine($"{name,-16} anew {anew,6:0.0} ms = {anew / unit,4:0.0}   again {again,6:0.0} ms = {again / unit,4:0.0}");

            double Least(Action before) => Enumerable.Range(0, Rounds).Min(_ =>
            {
                before();
                game.Seconds(.5f);
                double start = ThreadTime.Now;
                open();
                game.Frames(Frames);
                double taken = ThreadTime.Now - start;
                if (!PopupManager.I.AnyPopup) throw new InvalidOperationException($"{name} didn't open.");

                PopupManager.I.ClearAllDeepUI();
                game.Seconds(1);
                return taken;
            });
        }
    });
}
