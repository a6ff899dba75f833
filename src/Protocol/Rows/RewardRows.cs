using System.Runtime.CompilerServices;
using cspb;

namespace Cfg.G;

/// <summary>Converts the content of reward rows to amounts.</summary>
public static class RewardRows
{
    static readonly ConditionalWeakTable<CReward, List<TypIDVal>> expanded = [];

    extension(CReward reward)
    {
        /// <summary>The entries of the row's content ("kind-id-amount") as amounts. The list is shared and must not be changed.</summary>
        public List<TypIDVal> Rewards() => expanded.GetValue(reward, Expand);
    }

    static List<TypIDVal> Expand(CReward reward) =>
        [.. reward.Content.Select(entry => entry.Split('-')).Where(pieces => pieces.Length >= 3).Select(AmountOf)];

    static TypIDVal AmountOf(string[] pieces) => new()
    {
        typ = GetTypeStr(Number(pieces[^3])),
        ID = Number(pieces[^2]),
        val = Number(pieces[^1]),
    };

    static int Number(string piece) => int.TryParse(piece, out int number) ? number : 0;

    static string GetTypeStr(int type) => type switch
    {
        1 => AssetType.Vm,
        2 => AssetType.Rss,
        3 or 4 => AssetType.Item,
        5 => AssetType.Recover,
        7 => AssetType.Soldier,
        _ => "",
    };
}
