using static Testing.LevelScreen;
using FormationGameData = Dizi.Game.Data.FormationGameData;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Testing;

/// <summary>Everything a player would miss if it were lost. Compared between the server and the screen, or between two moments.</summary>
sealed record Holdings(int Stage, string Assets, string Heroes, string Board, string Camp)
{
    public static Holdings Kept(Player player) => new(
        player.Progress.Stage,
        AssetsBy((typ, id) => player.Assets[typ, id]),
        Text(player.Heroes.All.Select(hero => (hero.heroId, hero.level))),
        Text(player.Camp.Cells.Index()),
        Text(player.Camp.Cards.Select(card => (card.Key, card.Value))));

    public static Holdings Shown() => new(
        LevelGameData.I.CurrGameLevel,
        AssetsBy(PlayerAssetsMgr.I.GetAssetCountByTypID),
        Text(HeroGameData.I.GetHaveHeroList().Select(hero => (hero.HeroId, hero.Level))),
        Text(ShownCells.Index()),
        Text(FormationGameData.I.FormationBag.Select(card => (card.Key, card.Value))));

    static string AssetsBy(Func<string, int, long> count) => Text([
        .. TableSet.Current.All<CVm>().Select(row => (row.Id, count(AssetType.Vm, row.Id))),
        .. TableSet.Current.All<CItem>().Select(row => (row.Id, count(AssetType.Item, row.Id))),
    ]);

    static string Text<TKey, TValue>(IEnumerable<(TKey Key, TValue Value)> entries) where TValue : IConvertible =>
        string.Join(' ', entries.Where(entry => entry.Value.ToInt64(null) > 0).OrderBy(entry => entry.Key)
            .Select(entry => $"{entry.Key}:{entry.Value}"));
}
