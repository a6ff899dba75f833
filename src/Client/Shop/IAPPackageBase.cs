namespace Logic;

/// <summary>A package as a window shows it.</summary>
public sealed class IAPPackageBase(IAPShopCommon package)
{
    const string White = "#ffffff";
    const string NoSubscript = "0";

    public IAPShopCommon BaseData { get; set; } = package;

    public int GetCD() => BaseData.Goods?.CDs ?? 0;

    /// <summary>In milliseconds.</summary>
    public long GetLeftTime() => (BaseData.TimeStart + BaseData.TimeDuration) * 1000 - GameTime.Time;

    public bool IsTimerLimit() => BaseData.TimeStart != 0;

    public bool IsCounterLimit() => BaseData.UpperLimit != 0;

    public int GetCounterLeft() => BaseData.UpperLimit - BaseData.Bought;

    public int GetGoodsNum() => BaseData.Goods?.GoodsElem.Count ?? 0;

    /// <summary>1 if the package contains anything, otherwise 0.</summary>
    public int GetItemsNum() => GetGoodsNum() + GetCD() > 0 ? 1 : 0;

    public string GetTitle() => Colored("title", BaseData.PkgTitle);

    public string GetDesc() => Colored("desc", BaseData.PkgDesc);

    public string GetPrice() => Colored("price", BaseData.Price);

    public string GetCDDesc()
    {
        var colors = BaseData.ColorParam;
        if (!colors.TryGetValue("get", out string? word) || !colors.TryGetValue("num", out string? number))
            return $"GET {GetCD()}";

        return $"<color={word}>GET </color><color={number}>{GetCD()}</color>";
    }

    public string GetItemColor() => ColorOf("get");

    public string GetTimeColor() => ColorOf("color");

    public string GetCountColor() => ColorOf("limit");

    /// <summary>Whether there is a corner tag. Also returns its type, and the number on it.</summary>
    public bool HasTag(out int kind, out int value)
    {
        value = BaseData.Goods?.ExtraCDs ?? 0;
        return int.TryParse(BaseData.Tag, out kind) && kind != 0;
    }

    public bool HasSubscript(out Color color)
    {
        if (!Color.TryParse(BaseData.SubScript, out color)) color = Color.White;
        return BaseData.SubScript != NoSubscript;
    }

    string ColorOf(string part) => BaseData.ColorParam.GetValueOrDefault(part, White);

    string Colored(string part, IAPLocale? locale)
    {
        if (locale == null) return "";

        string text = locale.Content != "" ? locale.Content : LocalizationMgr.Get(locale.LocaleKey);
        return BaseData.ColorParam.TryGetValue(part, out string? color) ? $"<color={color}>{text}</color>" : text;
    }
}
