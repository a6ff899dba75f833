namespace Logic;

/// <summary>Offers that exchange tokens for rewards.</summary>
public sealed class ActivityExchangeModule : ActivityModule
{
    public IReadOnlyList<ActvExchangeCfg> ExchangeList { get; private set; } = [];

    /// <summary>Whether the event's red dot counts offers that the player can afford. The player can turn this off.</summary>
    public bool IsReminderOn
    {
        get => GamePlayerPrefs.GetBool(ReminderKey, defaultValue: true);
        set => GamePlayerPrefs.Set(ReminderKey, value);
    }

    string ReminderKey => $"{LPlayer.I.PlayerID}_{ActId}";

    public override int RedNum => IsReminderOn ? ExchangeList.Count(offer => offer.State == ExchangeState.CanExchange) : 0;

    /// <summary>Updates which offers the player can currently afford.</summary>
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

    /// <summary>The tokens that the offers ask for, with the amount that the player owns. Null if there are no offers.</summary>
    public static TypIDVal? Tokens => ActivityMgr.I.Activities
        .SelectMany(activity => activity.Content.Modules)
        .OfType<ActivityExchangeModule>()
        .SelectMany(exchange => exchange.ExchangeList)
        .SelectMany(offer => offer.needItems)
        .Select(need => new TypIDVal { typ = need.typ, ID = need.ID, val = Owned(need) })
        .FirstOrDefault();

    /// <summary>The amount that the player owns of an item or currency; 0 for other assets.</summary>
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
