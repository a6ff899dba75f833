using Dizi.UI;

namespace Public;

// Fills the older kind of cell, with the nodes "sp_icon", "OwnFront", "OwnBack", "lab_time" and "BG".
public static partial class UIHelper
{
    const int FirstGlow = 3;
    const int BattleCoinKey = 50004;

    static readonly string[] glows = ["FrameEffect3", "FrameEffect4", "FrameEffect5", "FrameEffect6"];

    /// <param name="reward">Provides the picture and labels instead of the cell's children.</param>
    /// <param name="path">The picture's asset. If empty, the one for the key is used.</param>
    public static void SetCommonIconItemStr(
        SceneObject? item, string displayKey, long val, UIMailBattleReport.RewardItem? reward = null, string path = "", long minUnit = 0)
    {
        reward ??= UIItemUtils.GetReward(item);
        SetImageAt(reward._icon, path == "" ? ProxyPath(displayKey, "") : path, displayKey, useNaticeSize: false, asyncMode: true);
        reward.SetAmount(AmountText(val, minUnit));
    }

    /// <param name="path">The key's folder.</param>
    public static void SetCommonIconItem(SceneObject? item, int displayKey, long val, string path = "") =>
        SetCommonIconItemStr(item, $"{displayKey}", val, path: ProxyPath($"{displayKey}", path));

    public static void SetItem(SceneObject? item, int id, long val, UIMailBattleReport.RewardItem? reward = null, long minUnit = 0)
    {
        string icon = CH<CItem>.I(id)?.StandardIcon ?? $"item {id}";
        SetSummary(item, ItemData.GetSummary(id));
        SetCommonIconItemStr(item, icon, val, reward, ProxyPath(icon, "NewItem"), minUnit);
    }

    public static void SetRss(SceneObject? item, int id, long val)
    {
        SetSummary(item, "");
        SetCommonIconItem(item, CH<CRss>.I(id)?.DisplayKey ?? id, val);
    }

    public static void SetVM(SceneObject? item, int id, long val)
    {
        var row = CH<CVm>.I(id);
        SetSummary(item, "");
        if (row?.ClassName == "RSS_vm_coin_name")
            SetCommonIconItem(item, BattleCoinKey, val, "Battle");
        else
            SetCommonIconItem(item, row?.DisplayKey ?? id, val, "Common");
    }

    public static void SetArmy(SceneObject? item, CArmy data, long val)
    {
        var cell = UIItemUtils.GetReward(item);
        SetSummary(item, "");
        UICmpTools.SetImage(cell._icon, "SoldiersCardSquare/" + data.Image);
        cell.SetAmount(AmountText(val));
    }

    /// <summary>Qualities 3 to 6 have a glow each.</summary>
    public static void SetItemEffect(SceneObject? item, bool isShowEffect, int quality)
    {
        for (int i = 0; i < glows.Length; i++)
            GetChild(item, glows[i]).Alive?.Active = isShowEffect && quality == FirstGlow + i;
    }

    /// <summary>Shows an item's summary on a tag, such as the duration of a speed-up. Without a text, the tag is hidden.</summary>
    internal static void SetSummary(SceneObject? item, string summary)
    {
        SetText(item, "lab_time", summary);
        GetChild(item, "lab_time").Alive?.Active = summary != "";
        GetChild(item, "BG").Alive?.Active = summary != "";
    }

    /// <summary>"x1.5K". Negative amounts are shown unchanged.</summary>
    public static string AmountText(long val, long minUnit = 0) =>
        val < 0 ? $"{val}" : "x" + ResourceUtils.GetResourceShowStr(val, 1, minUnit);
}
