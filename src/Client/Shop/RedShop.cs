namespace UI;

/// <summary>
/// Provides the red dots with the player's purchases and with rewards to claim. Some of the shop's red dots only depend on the time, for
/// example when a chest is free again.
/// </summary>
/// <param name="watched">The player's properties that the engine's red dots depend on, with functions that return their values.</param>
public sealed class RedShop(IReadOnlyDictionary<int, Func<int>> watched) : GameEngine.RedPointListener
{
    const int PollInterval = 10;

    int shownDots;
    int seconds;

    /// <summary>
    /// For a pack, 1 once it has been bought. For a valid card, 2 if the day's reward has been claimed, and 3 if it can be claimed. 0
    /// otherwise.
    /// </summary>
    public static int StateOfGift(int id)
    {
        if (MonthCardMgr.I.FindCard(id) is not { } kind) return GiftGameData.I.CheckIsBuyHistory(id) ? 1 : 0;
        if (!MonthCardMgr.I.GetHavaCard(kind)) return 0;
        return MonthCardMgr.I.IsGetReward(kind) ? 2 : 3;
    }

    /// <summary>The state of a step of the growth fund, a <see cref="GiftStatusEnum"/>.</summary>
    public static int StateOfReward(int step) => CH<CR8GrowthFund>.I(step) is { } row ? (int)GrouthFundMgr.I.GetStatus(row) : 0;

    public override void updateBySecond()
    {
        foreach (var (property, state) in watched)
            LPlayer.I.getPlayer()?.getAttribute()?.setProperty(property, state());
        if (seconds++ % PollInterval != 0) return;

        int dots = GiftTabs.CountDots();
        if (dots == shownDots) return;

        shownDots = dots;
        EventMgr.FireEvent(TEventType.ShopRed, ShopTabEnum.None);
    }
}
