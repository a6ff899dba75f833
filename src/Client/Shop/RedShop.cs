namespace UI;

/// <summary>
/// Tells the dots what the player has bought and what waits for him. Some of the shop's come with time alone, as a chest that is free
/// again.
/// </summary>
/// <param name="watched">The properties of the player that the conditions of the engine's dots name, each with what it says.</param>
public sealed class RedShop(IReadOnlyDictionary<int, Func<int>> watched) : GameEngine.RedPointListener
{
    const int SecondsBetweenLooks = 10;

    int shownDots;
    int seconds;

    /// <summary>A pack gives 1 once it has been bought; a card gives 2 when the day's reward is taken, 3 while it waits.</summary>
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
        if (seconds++ % SecondsBetweenLooks != 0) return;

        int dots = GiftTabs.CountDots();
        if (dots == shownDots) return;

        shownDots = dots;
        EventMgr.FireEvent(TEventType.ShopRed, ShopTabEnum.None);
    }
}
