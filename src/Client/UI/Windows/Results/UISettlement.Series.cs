using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.UI;

// The end of a series of automatic fights: the sum of what they have brought.
public sealed partial class UISettlement
{
    /// <summary>What lies over the main screen since the player has left; null without a series.</summary>
    UIHangUpRewardData? shownSum;

    /// <summary>Whether this was the last of a series of automatic fights. Its loot is shown in the sum of them all.</summary>
    bool EndsSeries => Result.isChangeHangUpState && !Level.IsAutoHangUpBattle;

    /// <summary>Shows all that a series of automatic fights has earned, and ends its count.</summary>
    /// <param name="isQuit">The fight that was given up doesn't count.</param>
    /// <returns>Null when it has earned nothing.</returns>
    public static UIHangUpRewardData? ShowHangUpTotalAward(bool isQuit)
    {
        if (isQuit) Loot.AddToSeries(-Loot.levelGold, -Loot.levelExp);
        int gold = Loot.totalHangUpLevelGold;
        int exp = Loot.totalHangUpLevelExp;
        int start = Level.StartHangUpBattleLevel;
        Level.ResetHangUpRun();
        if (start == 0) return null;

        var rewards = SumUp(
        [
            .. AwardsSince(start),
            new() { typ = AssetType.Vm, ID = CfgConst.GoldId, val = gold },
            new() { typ = AssetType.Vm, ID = CfgConst.HeroExpId, val = exp },
            .. TokensFound(),
        ]);
        if (rewards is []) return null;

        var data = new UIHangUpRewardData { rewards = rewards };
        PopupManager.I.ShowPanel<UIHangUpReward>(data);
        return data;
    }

    /// <summary>Leads on when the player has read the sum, which would hide the advice on the next screen.</summary>
    protected override void LeadTo(ImproveWay way)
    {
        if (shownSum != null)
            shownSum.callBack = () => base.LeadTo(way);
        else
            base.LeadTo(way);
    }

    /// <summary>What the stages from that one up to the current have brought.</summary>
    static IEnumerable<TypIDVal> AwardsSince(int start)
    {
        int won = Math.Max(0, LevelGameData.I.CurrGameLevel - start);
        var stages = Enumerable.Range(start, won).Select(CH<CLevel>.I).OfType<CLevel>();
        return stages.SelectMany(stage => GameUtils.ConvertType(stage.Award));
    }

    /// <summary>What they have let fall for an event's exchange.</summary>
    static IEnumerable<TypIDVal> TokensFound() =>
        ActivityExchangeModule.Tokens is { } tokens ? [new() { typ = tokens.typ, ID = tokens.ID, val = Loot.HangUpTokens }] : [];

    /// <summary>One entry for each thing, in the order of their ids.</summary>
    static List<TypIDVal> SumUp(List<TypIDVal> rewards)
    {
        var kinds = rewards.Where(reward => reward.val > 0).GroupBy(reward => reward.ID).OrderBy(kind => kind.Key);
        return [.. kinds.Select(Sum)];

        static TypIDVal Sum(IGrouping<int, TypIDVal> kind) =>
            new() { typ = kind.First().typ, ID = kind.Key, val = kind.Sum(reward => reward.val) };
    }
}
