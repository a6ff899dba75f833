namespace Dizi.Game.Data;

/// <summary>Developer commands for the stages, by heading. The developer console doesn't show them.</summary>
public sealed class GMGameData : SessionIns<GMGameData>
{
    static readonly int[] amounts = [100, 1000, 10000];

    public OrderedDictionary<string, List<GMItem>> gmInfo { get; } = new()
    {
        ["充值"] = [.. Recharges("充值金币", GameCurrencyEnum.CURRENCY_GOLD), .. Recharges("充值钻石", GameCurrencyEnum.CURRENCY_DIAMOND)],
        ["战斗"] = [new("跳到100关", (_, _) => D.Error("数据接入Q5,此处不支持修改"))],
        ["数据"] =
        [
            new("清除缓存", (_, _) => GamePlayerPrefs.RemoveALlData()),
            new("清除服务器存档数据", (_, _) => ServerGameData.I.CleanServerData()),
        ],
    };

    public static void RechargeMoney(GameCurrencyEnum currency, int count)
    {
        int gold = currency == GameCurrencyEnum.CURRENCY_GOLD ? count : 0;
        int diamonds = currency == GameCurrencyEnum.CURRENCY_DIAMOND ? count : 0;
        CurrencyGameData.I.OnSyncCurrencyData(gold, diamonds);
    }

    static IEnumerable<GMItem> Recharges(string title, GameCurrencyEnum currency) =>
        amounts.Select(count => new GMItem($"{title}{count}", (_, _) => RechargeMoney(currency, count)));
}

public sealed record GMItem(string title, Action<SceneObject, PointerData> callBack);
