namespace UI;

public partial class ItemNewWidget
{
    public virtual void SetData(int quality, string iconDiaplayKey, string count)
    {
        Reset();
        SetQuality(quality);
        SetIcon(iconDiaplayKey);
        SetCount(count);
    }

    public virtual void SetData(int quality, int iconDiaplayKey, string count) => SetData(quality, $"{iconDiaplayKey}", count);

    public virtual void SetData(string qualityDisplayKey, string iconDiaplayKey, string count)
    {
        Reset();
        SetQuality(qualityDisplayKey);
        SetIcon(iconDiaplayKey);
        SetCount(count);
    }

    public virtual void SetData(string qualityDisplayKey, int iconDiaplayKey, string count) =>
        SetData(qualityDisplayKey, $"{iconDiaplayKey}", count);

    public virtual void SetData(ItemData? itemData)
    {
        if (itemData == null) return;

        var row = itemData.Cfg;
        string picture = row == null ? $"item {itemData.ConfigID}" : IconOf(row.StandardBack, row.StandardIcon);
        SetData(itemData.GetQuality(), picture, $"{itemData.Count}");
        SetFrameEffect(itemData.GetEffectShow(), itemData.GetQuality());
    }

    public virtual void SetData(VMData? vmData)
    {
        if (vmData?.Cfg is not { } row) return;

        string count = row.Id == ConfigID.VM_Diamond
            ? UIStringUtils.ExchangeCostValue(vmData.Count)
            : UIStringUtils.ExchangeValue(vmData.Count, 2);
        SetData(UIHelper.vmQuality, IconOf(row.StandardBack, row.StandardIcon), count);
    }

    /// <param name="desc">The text of the tip.</param>
    /// <param name="descParam">The tag on the cell.</param>
    public virtual void SetData(
        int quality, string iconDiaplayKey, string count, bool needTips, string name, string desc, string descParam = "")
    {
        SetData(quality, iconDiaplayKey, count);
        SetName(name);
        SetDesc(descParam);
        if (needTips) SetItemClickTips(name, desc, quality);
    }

    /// <summary>Shows a reward from the server. Amounts of currencies are in short form.</summary>
    public virtual void SetData(TypIDVal? reward, bool needTips = true, bool needName = false, bool needCount = true, bool needBg = true)
    {
        if (reward == null) return;

        var cell = new CValTypId_isi { Typ = reward.typ, Id = reward.ID, Val = int.CreateSaturating(reward.val) };
        string count = needCount ? CountOf(reward.val, inShort: reward.typ == AssetType.Vm) : "";
        Show(cell, count, needTips, needName, needBg);
    }

    /// <summary>Shows a reward from a table. Amounts of gold are in short form.</summary>
    public virtual void SetData(CValTypId_isi? reward, bool needTips = true, bool needName = false, bool needCount = true)
    {
        if (reward == null) return;

        string count = needCount ? CountOf(reward.Val, IsGold(reward.Typ, reward.Id)) : "";
        Show(reward, count, needTips, needName, needBg: true);
    }

    /// <summary>Makes the amount of the reward in this cell count up.</summary>
    public void CountUp(TypIDVal reward, float seconds, float delay)
    {
        Tween.Run(rootObj, seconds, ShowProgress).Delay(delay).Unscaled();

        void ShowProgress(float share)
        {
            long reached = 1 + (long)((reward.val - 1) * (double)share);
            SetCount(CountOf(reached, inShort: reward.typ == AssetType.Vm));
        }
    }

    protected static string CountOf(long amount, bool inShort) => inShort ? UIStringUtils.ExchangeValue(amount) : $"{amount}";

    protected static bool IsGold(string type, int id) => type == AssetType.Vm && id == ConfigID.VM_Gold;

    static string IconOf(string back, string standard) => back is "0" or "" ? standard : back;

    void Show(CValTypId_isi reward, string count, bool needTips, bool needName, bool needBg)
    {
        var look = RewardLook.Of(reward.Typ, reward.Id);
        Reset();
        look.ShowIcon(icon);
        look.ShowIcon(icon1);
        qualityIcon.Alive?.SceneObject.Active = needBg;
        if (needBg) ShowFrame(look);
        SetCount(count);
        SetStar(reward.Id, look.IsEquipment);
        if (needName) SetName(look.Name);

        if (look.HeroId is { } heroId)
            SetItemClickTips(heroId);
        else if (needTips && look.IsEquipment)
            SetEquiptItemClickTips(reward.Id);
        else if (needTips)
            SetItemClickTips(needBg ? look.Name : "", look.Description, reward, look.Quality);
    }

    void ShowFrame(RewardLook look)
    {
        if (look.Quality > 0)
            SetQuality(look.Quality);
        else
            look.ShowFrame(qualityIcon);
        SetFrameEffect(look.Glows, look.Quality);
        SetDesc(look.Tag);
        lvObj.Alive?.Active = look.SoldierLevel > 0;
        if (look.SoldierLevel > 0) SetSoldierLv(look.SoldierLevel);
    }
}
