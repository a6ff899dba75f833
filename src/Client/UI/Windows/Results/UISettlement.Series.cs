using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.UI;

// The end of a series of automatic fights, with their total rewards.
public sealed partial class UISettlement
{
    /// <summary>Data of the popup with the series' total, which opens above the main screen; null if there is none.</summary>
    UIHangUpRewardData? shownTotal;

    /// <summary>Whether this was the last of a series of automatic fights. Its loot is included in the series' total.</summary>
    bool EndsSeries => Result.isChangeHangUpState && !Level.IsAutoHangUpBattle;

    /// <summary>Shows the total rewards of a series of automatic fights, and resets them.</summary>
    /// <param name="isQuit">Whether the last fight was abandoned. If so, it doesn't count.</param>
    /// <returns>Null if there was no series, or it has no rewards.</returns>
    public static UIHangUpRewardData? ShowHangUpTotalAward(bool isQuit)
    {
        if (isQuit) Loot.AddToSeries(-Loot.levelGold, -Loot.levelExp);
        int gold = Loot.totalHangUpLevelGold;
        int exp = Loot.totalHangUpLevelExp;
        int start = Level.StartHangUpBattleLevel;
        Level.ResetHangUpRun();
        if (start == 0) return null;

        var rewards = CombineRewards(
        [
            .. AwardsSince(start),
            new() { typ = AssetType.Vm, ID = CfgConst.GoldId, val = gold },
            new() { typ = AssetType.Vm, ID = CfgConst.HeroExpId, val = exp },
            .. GetFoundTokens(),
        ]);
        if (rewards is []) return null;

        var data = new UIHangUpRewardData { rewards = rewards };
        PopupManager.I.ShowPanel<UIHangUpReward>(data);
        return data;
    }

    /// <summary>Waits until the player has closed the total, which would otherwise cover the advice on the next screen.</summary>
    protected override void GoToImprovement(Improvement improvement)
    {
        if (shownTotal != null)
            shownTotal.callBack = () => base.GoToImprovement(improvement);
        else
            base.GoToImprovement(improvement);
    }

    /// <summary>Awards of all stages won since the series began at the given one.</summary>
    static IEnumerable<TypIDVal> AwardsSince(int start)
    {
        int won = Math.Max(0, LevelGameData.I.CurrGameLevel - start);
        var stages = Enumerable.Range(start, won).Select(CH<CLevel>.I).OfType<CLevel>();
        return stages.SelectMany(stage => GameUtils.ConvertType(stage.Award));
    }

    /// <summary>Tokens for an event's exchange that were dropped during the series.</summary>
    static IEnumerable<TypIDVal> GetFoundTokens() =>
        ActivityExchangeModule.Tokens is { } tokens ? [new() { typ = tokens.typ, ID = tokens.ID, val = Loot.HangUpTokens }] : [];

    /// <summary>Adds up rewards with the same id, and sorts them by it.</summary>
    static List<TypIDVal> CombineRewards(List<TypIDVal> rewards)
    {
        var kinds = rewards.Where(reward => reward.val > 0).GroupBy(reward => reward.ID).OrderBy(kind => kind.Key);
        return [.. kinds.Select(Sum)];

        static TypIDVal Sum(IGrouping<int, TypIDVal> kind) =>
            new() { typ = kind.First().typ, ID = kind.Key, val = kind.Sum(reward => reward.val) };
    }
}
