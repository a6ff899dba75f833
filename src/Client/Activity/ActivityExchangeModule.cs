namespace Logic;

/// <summary>Offers that take tokens and other goods.</summary>
public sealed class ActivityExchangeModule : ActivityModule
{
    public IReadOnlyList<ActvExchangeCfg> ExchangeList { get; private set; } = [];

    /// <summary>Whether offers that the player can take light the event's dot. He can turn that off.</summary>
    public bool IsReminding
    {
        get => GamePlayerPrefs.GetBool(RemindKey, defaultValue: true);
        set => GamePlayerPrefs.Set(RemindKey, value);
    }

    string RemindKey => $"{LPlayer.I.PlayerID}_{ActId}";

    public override int RedNum => IsReminding ? ExchangeList.Count(offer => offer.State == ExchangeState.CanExchange) : 0;

    /// <summary>Weighs the offers against what the player has now.</summary>
    public override void RefreshData()
    {
        if (Data.GetActvExchangeById(ActId) is not { } notice) return;

        foreach (var offer in notice.cfgs)
        {
            offer.Cnt = notice.limits.Find(limit => limit.cfgID == offer.cfgID)?.cnt ?? 0;
            offer.ExchangeCnt = offer.needItems is [] ? 0 : (int)offer.needItems.Min(need => Owned(need) / need.val);
            offer.State = StateOf(offer);
        }

        ExchangeList = [.. notice.cfgs.OrderBy(offer => offer.cfgID)];
    }

    /// <summary>What won stages drop while an exchange is on, and how much of it the player has.</summary>
    public static TypIDVal? Tokens => ActivityMgr.I.Activities
        .SelectMany(activity => activity.Content.Modules)
        .OfType<ActivityExchangeModule>()
        .SelectMany(exchange => exchange.ExchangeList)
        .SelectMany(offer => offer.needItems)
        .Select(need => new TypIDVal { typ = need.typ, ID = need.ID, val = Owned(need) })
        .FirstOrDefault();

    /// <summary>How much the player has of what an offer takes.</summary>
    public static long Owned(TypIDVal need) => need.typ switch
    {
        "item" => PlayerAssetsMgr.I.GetItemCountByID(need.ID),
        "vm" => PlayerAssetsMgr.I.GetVMCount(need.ID),
        _ => 0,
    };

    static ExchangeState StateOf(ActvExchangeCfg offer)
    {
        bool isUsedUp = offer.limit > 0 && offer.Cnt >= offer.limit;
        if (isUsedUp) return ExchangeState.OutLimit;

        return offer.ExchangeCnt > 0 ? ExchangeState.CanExchange : ExchangeState.NoExchange;
    }
}
